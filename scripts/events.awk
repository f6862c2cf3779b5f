# Prints what a new event has been forgotten in: its unlock level, the list of events, the groups of the downloads.
# Reads the tables globalconfignumber and groups with what events add to them, FunctionUnlock.cpp and events.tsv, then a
# line "view FOLDER" for each folder of event views and a line "FILE: ... .key = "KEY" ..." for each event in the sources.
BEGIN {
    FS = "\t"
    numbers = "assets/configs/global/globalconfignumber.rows/"
    # The first two belong to no run, and a bought Week of Bread outlives its run.
    split("levelranking mermaid weekreward", shipped, " ")
    for (i in shipped) hasGroup[shipped[i]] = 1
}
function tell(text) { print text; found = 1 }
FILENAME ~ /globalconfignumber/ { level[$2] = $3; next }
FILENAME ~ /FunctionUnlock\.cpp$/ {
    if (/^    "[^"]+",$/ && split($0, word, "\"") && level[word[2]] !~ /^[0-9]+$/)
        tell(numbers ": " word[2] " has no level, so the feature would be open from the start")
    next
}
FILENAME ~ /events\.tsv$/ {
    if (/^#/) next
    if ($1 == "type") { for (i = 1; i <= NF; ++i) column[$i] = i; next }
    isListed[$column["key"]] = 1
    unlock = $column["unlock_key"]
    if (unlock == "" || unlock == "NormalLevel") next  # at every level, or the level stands in the event's own sheet
    if (level[unlock] != $column["level"])
        tell(FILENAME ":" FNR ": " $column["key"] " opens at level " $column["level"] ", but " numbers " says " \
             (level[unlock] == "" ? "nothing" : level[unlock]) " for " unlock)
    next
}
FILENAME ~ /settings\/groups/ {
    if ($1 ~ /^prefabs\/activity\//) { split($1, part, "/"); sub(/\[.*/, "", part[3]); hasGroup[part[3]] = 1 }
    next
}
/^view / {
    folder = tolower(substr($0, 6))
    if (!(folder in hasGroup))
        tell("assets/settings/groups.rows/: prefabs/activity/" folder "[./] has no group, so every player downloads it at the start")
    next
}
match($0, /\.key = "[a-z0-9_]+"/) {
    key = substr($0, RSTART + 8, RLENGTH - 9)
    if (!(key in isListed)) tell("docs/events.tsv: " key " has no row; it is an event of " substr($0, 1, index($0, ":") - 1))
}
END { exit found }
