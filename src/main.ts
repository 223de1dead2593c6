/*
 * Runs `start` first, and only then mounts the root component.
 */
import { createApp } from 'vue'
import App from './App.vue'
import { start } from './start'
import './style.css'

start()
createApp(App).mount('#app')
