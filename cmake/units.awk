# Deals a target's sources into units that are each compiled as one, and prints "unit source" for each.
# Neighbours share a unit unless it is full, or a name could mean something else there than in the
# source alone: none uses a private name of another, and all open the same namespaces with `using`.

BEGIN { most_sources = 20 }

# A declaration's name is the last word before its value, body, base or parameters.
function note_name(declaration) {
    sub(/ : .*|[[=({;].*/, "", declaration)
    if (match(declaration, /[A-Za-z_0-9]+ *$/)) {
        names[count] = names[count] " " substr(declaration, RSTART)
    }
}

# Notes the words that may name something private, which members and qualified names do not.
function note_words(line) {
    gsub(/"([^"\\]|\\.)*"/, "", line)
    sub(/\/\/.*/, "", line)
    while (match(line, /[A-Za-z_][A-Za-z_0-9]*/)) {
        if (substr(line, RSTART - 1, 1) !~ /[.>:]/) {
            uses[count, substr(line, RSTART, RLENGTH)] = 1
        }
        line = substr(line, RSTART + RLENGTH)
    }
}

function fits(unit, source,    words, i) {
    if (unit in sizes && (sizes[unit] == most_sources || opened[unit] != opens[source])) {
        return 0
    }
    for (i = split(taken[unit], words, " "); i > 0; --i) {
        if ((source, words[i]) in uses) {
            return 0
        }
    }
    return 1
}

function put(unit, source) {
    taken[unit] = taken[unit] " " names[source]
    opened[unit] = opens[source]
    ++sizes[unit]
    print unit, sources[source]
}

FNR == 1 {
    sources[++count] = FILENAME
    private = 0
}
{ note_words($0) }
/^namespace \{$/ { private = 1; next }
/^}  \/\/ namespace$/ { private = 0 }
/^using namespace / { opens[count] = opens[count] $3; next }
(private && /^([A-Za-z]|} [A-Za-z])/) || /^(using|static) / {
    declaration = $0
    while (declaration !~ /[=({;]/ && (getline more) > 0) {
        note_words(more)
        declaration = declaration " " more
    }
    note_name(declaration)
}

END {
    for (source = 1; source <= count; ++source) {
        unit = 1
        while (!fits(unit, source)) {
            ++unit
        }
        put(unit, source)
    }
}
