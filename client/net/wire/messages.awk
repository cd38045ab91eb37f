# Makes messages.h (-v part=header) and messages.cpp from messages.tsv, with an enumerator for each message.
# Rows such as 34/1 are sub-commands: the first argument of a message, as a plain int constant. The structs in
# client/records have the values of the messages.

BEGIN {
  FS = "\t"
  kind["C>S"] = "CLIENT_CUSTOM_MESSAGE_ENUM"
  kind["S>C"] = "SERVER_CUSTOM_MESSAGE_ENUM"
  if (part == "header") {
    print "#pragma once"
    print "#include \"base/enum_names.h\"\n"
    print "// Every numbered message between client and server. Made from client/net/wire/messages.tsv."
  } else {
    print "#include \"net/wire/messages.h\""
  }
}

FNR == 1 || !($1 in kind) { next }

$2 ~ /\// {
  split($2, number, "/")
  constants = constants "inline constexpr int " $3 " = " number[2] ";\n"
  next
}

{
  values[$1] = values[$1] "  " $3 " = " $2 ",\n"
  names[$1] = names[$1] "\n    \"" $3 "=" $2 ",\""
  if (!seen[$3]++) open[$1] = open[$1] "using " kind[$1] "::" $3 ";\n"  # one name is found in both directions
}

END {
  for (i = 1; i <= 2; ++i) {
    direction = i == 1 ? "C>S" : "S>C"
    if (part == "header") {
      printf "\nenum class %s : int {\n%s};\n%s", kind[direction], values[direction], open[direction]
      printf "const EnumNames& NamesOf(%s);\n", kind[direction]
    } else {
      printf "\nconst EnumNames& NamesOf(%s) {\n  static const EnumNames names(%s);\n  return names;\n}\n", \
             kind[direction], names[direction]
    }
  }
  if (part == "header") printf "\n%s", constants
}
