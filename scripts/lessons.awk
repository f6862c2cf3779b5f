# Prints where the tutorial's code and the guide tables miss each other: a moment that the code reports although no row
# answers it, and a row that never comes since no code knows its moment, its target or its board.
# Reads the guide tables, then GuideTypes.h, then a line for each use of a GuideTriggerPosition, for each that an event
# names itself, "GuideTriggerPosition FillRainBarrel{4301" (GuideTargetType if the step only points there), and for each
# set of an event's board, "guideType = 18".
BEGIN {
    FS = "\t"
    # These wait for a lesson; do not add to them.
    split("GuideEnd CloseItemInfo Bp_PayButton EnterRoom " \
          "ThemeDecorationChooseActivity", waiting, " ")
    for (i in waiting) told[waiting[i]] = 1
    isSet[0] = 1
}
function tell(text) { print text; found = 1 }
function cell(name) { return name in column ? $column[name] : 0 }
FILENAME ~ /\.tsv$/ {
    if ($1 == "id") { split("", column); for (i = 1; i <= NF; ++i) column[$i] = i }
    if ($1 !~ /^[0-9]+$/) next
    taught[cell("triggerPosition")] = aimed[cell("targetType")] = set[cell("guideType")] = FILENAME ": the step " $1
    next
}
FILENAME ~ /\.h$/ {
    if (match($0, /[0-9]+,$/)) {
        split($0, word, " ")
        number[word[1]] = substr($0, RSTART, RLENGTH - 1)
        owner[number[word[1]]] = word[1]
    }
    next
}
/^guideType/ { sub(/.* /, ""); isSet[$0] = 1; next }
/\{/ {
    split($0, word, /[ {]/)
    if (word[3] in owner) tell(word[2] " = " word[3] " is the number of " owner[word[3]] " already")
    else if (word[1] == "GuideTriggerPosition" && !(word[3] in taught) && !told[word[2]])
        tell("assets/configs/global/guide.rows/: no row has the triggerPosition " word[3] " of " word[2])
    owner[word[3]] = word[2]
    next
}
{ sub(/.*::/, "") }
$0 in number && !(number[$0] in taught) && !told[$0]++ {
    tell("src/tutorial/GuideTypes.h: " $0 " = " number[$0] " has no row in the guide tables")
}
END {
    for (n in taught) if (!(n in owner)) tell(taught[n] " never comes: no code names its triggerPosition " n)
    for (n in aimed) if (!(n in owner)) tell(aimed[n] " never comes: no code names its targetType " n)
    for (n in set) if (!isSet[n]) tell(set[n] " never comes: no LessonBoard has its guideType " n)
    exit found
}
