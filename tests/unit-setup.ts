// The globals that the start-up script gives every page.
import '@/start'
