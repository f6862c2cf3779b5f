# Prints what a new event has been forgotten in: its unlock level, the list of events, the calendar, the groups of the
# downloads. Reads the tables globalconfignumber and groups with what events add to them, FunctionUnlock.cpp, the calendar
# and events.tsv, then a line "view FOLDER" for each folder of event views and the lines "FILE: ... .key = "KEY" ..." and
# "FILE: ... "OPS_EVENT_TYPE_..." ..." of the sources.
BEGIN {
    FS = "\t"
    numbers = "assets/configs/global/globalconfignumber.rows/"
    # The first two belong to no run, and a bought Week of Bread outlives its run.
    split("levelranking mermaid weekreward", shipped, " ")
    for (i in shipped) hasGroup[shipped[i]] = 1
    # Of these, one runs at a time; the next may begin with its preview. Stepping Stones keeps the ranks company.
    split("season errand contest board", alone, " ")
    for (i in alone) isAlone[alone[i]] = 1
    previewHours = 4
    isCompany["order_race"] = 1
    # The last hours of these runs are only for those who have joined.
    hoursForJoined["wedding"] = 12
    hoursForJoined["order_line"] = 50
}
function tell(text) { print text; found = 1 }
FILENAME ~ /globalconfignumber/ { level[$2] = $3; table[$2] = FILENAME; next }
FILENAME ~ /FunctionUnlock\.cpp$/ {
    if (/^    "[^"]+",$/ && split($0, word, "\"") && level[word[2]] !~ /^[0-9]+$/)
        tell(numbers ": " word[2] " has no level, so the feature would be open from the start")
    next
}
FILENAME ~ /\/schedule\// {
    if (!/^[0-9]/) next
    if ($1 in runOf) tell(FILENAME ":" FNR ": the run " $1 " is one of " runOf[$1])
    runOf[$1] = FILENAME
    key = FILENAME
    gsub(/.*\/|\.tsv$/, "", key)
    scheduled[key] = $6
    eventOf[++runs] = key
    start[runs] = ($2 - 1) * 24 + $3
    end[runs] = start[runs] + $4 - hoursForJoined[key]
    next
}
FILENAME ~ /events\.tsv$/ {
    if (/^#/) next
    if ($1 == "type") { for (i = 1; i <= NF; ++i) column[$i] = i; next }
    key = $column["key"]
    isListed[key] = 1
    lane[key] = $column["lane"]
    if ($column["type"] ~ /^OPS_/) {
        typeOf[key] = $column["type"]
        calendar = "local/documents/schedule/" key ".tsv"
        if (!(key in scheduled)) tell(calendar " is missing, so the event never runs")
        else if (scheduled[key] != typeOf[key])
            tell(calendar ": its type is " scheduled[key] ", but " FILENAME " says " typeOf[key])
    }
    unlock = $column["unlock_key"]
    if (unlock == "" || unlock == "NormalLevel") next  # at every level, or the level stands in the event's own sheet
    if (level[unlock] != $column["level"])
        tell((unlock in table ? table[unlock] ": " unlock " is " level[unlock] : numbers key ".tsv: " unlock " has no row") \
             ", but " FILENAME " says level " $column["level"])
    next
}
FILENAME ~ /settings\/groups/ {
    if ($1 ~ /^prefabs\/activity\//) {
        split($1, part, "/")
        sub(/\[.*/, "", part[3])
        hasGroup[part[3]] = 1
        keyOf[part[3]] = substr($2, length("Event-") + 1)
    }
    if ($1 ~ /^spriteatlas\/./) grouped[$1]
    next
}
/^view / {
    folder = tolower(substr($0, 6))
    if (!(folder in hasGroup))
        tell("assets/settings/groups.rows/: no event's file has prefabs/activity/" folder \
             "[./], so every player downloads it at the start")
    next
}
# What an event alone shows lies in its folder of views, or in files that begin with its key.
/Atlas\/$/ {
    split($0, use, ":")
    count = split(use[1], part, "/")
    owner = part[count]
    sub(/[-.].*/, "", owner)
    if (part[3] == "Activity") owner = tolower(part[4]) in keyOf ? keyOf[tolower(part[4])] : part[4]
    if (part[2] == "effects") owner = "several"  # every player gets all effects, and they must find their pictures
    if (!(use[2] in shownBy)) shownBy[use[2]] = owner
    else if (shownBy[use[2]] != owner) shownBy[use[2]] = "several"
    next
}
match($0, /"OPS_EVENT_TYPE_[A-Z0-9_]+"/) { isInSources[substr($0, RSTART + 1, RLENGTH - 2)] = 1 }
match($0, /\.key = "[a-z0-9_]+"/) {
    key = substr($0, RSTART + 8, RLENGTH - 9)
    if (!(key in isListed)) tell("docs/events.tsv: " key " has no row; it is an event of " substr($0, 1, index($0, ":") - 1))
}
END {
    for (folder in keyOf) hasFile[keyOf[folder]] = 1
    for (atlas in shownBy) {
        bundle = "spriteatlas/" tolower(atlas)
        isGrouped = !(shownBy[atlas] in hasFile)
        for (begin in grouped) if (index(bundle, begin) == 1) isGrouped = 1
        if (!isGrouped)
            tell("assets/settings/groups.rows/" shownBy[atlas] ".tsv: " bundle \
                 " is missing, so every player downloads pictures that only this event shows")
    }
    for (key in typeOf)
        if (!(typeOf[key] in isInSources)) tell("docs/events.tsv: no event in src/events/ has the type " typeOf[key] " of " key)
    for (a = 1; a <= runs; ++a)
        for (b = 1; b <= runs; ++b) {
            one = eventOf[a]; other = eventOf[b]
            if (one == other || lane[one] != lane[other] || !(lane[one] in isAlone) || isCompany[one] || isCompany[other]) continue
            if (start[a] <= start[b] && end[a] - start[b] > previewHours)
                tell("local/documents/schedule/" other ".tsv: its run on day " int(start[b] / 24) + 1 \
                     " begins while " one " is on; only one " lane[one] " runs at a time")
        }
    exit found
}
