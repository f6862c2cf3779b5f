# Prints the moments of the tutorial that code reports although no row of the guide tables answers them.
# Reads the guide tables, then GuideTypes.h, then a line for each use of a GuideTriggerPosition and for each that an event
# names itself: "GuideTriggerPosition FillRainBarrel{4301", or GuideTargetType if the step only points there.
BEGIN {
    FS = "\t"
    # These wait for a lesson; do not add to them.
    split("GuideEnd CloseItemInfo Bp_PayButton EnterRoom " \
          "ThemeDecorationChooseActivity", waiting, " ")
    for (i in waiting) told[waiting[i]] = 1
}
FILENAME ~ /\.tsv$/ {
    if ($1 == "id") for (i = 1; i <= NF; ++i) if ($i == "triggerPosition") column = i
    taught[$column]
    next
}
FILENAME ~ /\.h$/ {
    if (/^enum class/) isMoment = /GuideTriggerPosition/
    if (isMoment && match($0, /[0-9]+,$/)) {
        split($0, word, " ")
        number[word[1]] = substr($0, RSTART, RLENGTH - 1)
        owner[number[word[1]]] = word[1]
    }
    next
}
/\{/ {
    split($0, word, /[ {]/)
    if (word[3] in owner) print word[2] " = " word[3] " is the number of " owner[word[3]] " already"
    else if (word[1] == "GuideTriggerPosition" && !(word[3] in taught) && !told[word[2]])
        print "assets/configs/global/guide.rows/: no row has the triggerPosition " word[3] " of " word[2]
    else { owner[word[3]] = word[2]; next }
    found = 1
    next
}
{ sub(/.*::/, "") }
$0 in number && !(number[$0] in taught) && !told[$0]++ {
    print "src/tutorial/GuideTypes.h: " $0 " = " number[$0] " has no row in the guide tables"
    found = 1
}
END { exit found }
