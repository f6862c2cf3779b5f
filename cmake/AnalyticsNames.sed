# The enums inside the messages of the analytics schemas, as plain C++ enums of the same names.
1i\
#pragma once\
namespace Protocol {\

/^    enum [A-Za-z]* {$/,/^    }$/{
    s/^    //
    s/^enum \([A-Za-z]*\) {$/enum \1 : int {/
    s/;$/,/
    s/^}$/};\n/
    p
}
$a\
}
