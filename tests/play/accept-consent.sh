# For tests in a real window. `accept_consent LOG` clicks where the consent window has its button, and succeeds once the
# game's log says that the first screen is open. Call it until it does.
accept_consent() {
    grep -q 'The first screen is open' "$1" && return
    local WINDOW X Y WIDTH HEIGHT SCREEN
    eval "$(xdotool search --onlyvisible --name 'Quiet Orchard Lane' getwindowgeometry --shell)"
    [ -z "${WINDOW:-}" ] || xdotool mousemove --window "$WINDOW" $((WIDTH / 2)) $((HEIGHT * 54 / 100)) click 1
    return 1
}
