import { Button } from 'vant'
import 'vant/es/button/style'
import { createApp, h } from 'vue'

/** As little as a page of Vue and Vant can be: the measure for the app's own start. */
createApp({ render: () => h(Button, { type: 'primary' }, () => '登录') }).mount('#app')
