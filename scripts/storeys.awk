# Reads src/storeys.txt and then lines of `FILE:LINE:#include "PATH"`. Prints the includes that climb, and fails on them.

# Returns the storey that a path below src/ belongs to, or "" for a header from outside the project.
function storey(path,    names, inner) {
    if (split(path, names, "/") > 2) {
        inner = names[1] "/" names[2]
        if (!(inner in level) && (names[1] "/*") in level) level[inner] = level[names[1] "/*"]
        if (inner in level) return inner
    }
    return names[1] in level ? names[1] : ""
}

function complain(problem) {
    print fields[1] ":" fields[2] ": " problem
    failed = 1
}

FILENAME != "-" {
    if (/^[a-z]/) level[$1] = ++levels
    next
}

{
    split($0, fields, ":")
    split(fields[3], quoted, /["<>]/)
    file = fields[1]
    sub(/^src\//, "", file)
    header = quoted[2]
    # The local servers stand on the protocol, and only debug code may use them.
    from = file ~ /^local\// ? "protocol" : storey(file)
    # The entry point stands on top of everything: in a development build it adds the debug features.
    if (file == "program/main.cpp") from = "debug"
    to = header ~ /^local\// ? (file ~ /^local\// ? from : "debug") : storey(header)

    if (from == "") complain("lies in no storey of src/storeys.txt")
    else if (header ~ /^(\.\.|src)\//) complain("must name " header " by its path below src/")
    else if (to != "" && to != from && level[to] >= level[from]) complain(from " may not include " header)
}

END { exit failed }
