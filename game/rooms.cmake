# Fails when a room includes one that README.md lists after it.
file(STRINGS README.md rooms REGEX "^\\| `")
foreach(row ${rooms})
    string(REGEX REPLACE "^\\| `([a-z]+)/.*" "\\1" room "${row}")
    list(APPEND below ${room})
    string(REPLACE ";" "|" allowed "${below}")
    execute_process(COMMAND grep -rn "#include \"game/" ${room} COMMAND grep -vE "\"game/(${allowed})/"
                    OUTPUT_VARIABLE above)
    string(APPEND upwards "${above}")
endforeach()
if(upwards)
    message(FATAL_ERROR "Rooms above are out of reach, see game/README.md:\n${upwards}")
endif()
