# Fails if a module includes one that README.md lists after it.
file(STRINGS README.md modules REGEX "^\\| `")
foreach(row ${modules})
    string(REGEX REPLACE "^\\| `([a-z]+)/.*" "\\1" module "${row}")
    list(APPEND below ${module})
    string(REPLACE ";" "|" allowed "${below}")
    execute_process(COMMAND grep -rn "#include \"game/" ${module} COMMAND grep -vE "\"game/(${allowed})/"
                    OUTPUT_VARIABLE above)
    string(APPEND upwards "${above}")
endforeach()
if(upwards)
    message(FATAL_ERROR "These modules use a higher one, see game/README.md:\n${upwards}")
endif()
