# Prints the texts that one language has and another lacks. Reads assets/texts/LANGUAGE/*.tsv.
BEGIN { FS = "\t" }
FNR == 1 {
    split(FILENAME, part, "/")
    language = part[3]; file = part[4]
    isLanguage[language] = 1; hasFile[language, file] = 1
    next
}
/^#/ || $1 == "" { next }
{
    wanted[file, $1] = 1
    if ($2 != "") has[language, file, $1] = 1
}
END {
    for (text in wanted) {
        split(text, part, SUBSEP)
        for (language in isLanguage) {
            if ((language, part[1], part[2]) in has) continue
            name = "assets/texts/" language "/" part[1]
            if ((language, part[1]) in hasFile) print name ": " part[2] " has no text"
            else if (!told[name]++) print name " is missing"
            found = 1
        }
    }
    exit found
}
