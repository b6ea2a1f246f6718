# Generates code from each table's schema into generated/masterdata: row views (with flatc) and record types.
find_program(FLATC flatc REQUIRED)
set(result ${CMAKE_BINARY_DIR}/generated/masterdata)
file(MAKE_DIRECTORY ${result})
file(GLOB schemas CONFIGURE_DEPENDS ${CMAKE_CURRENT_LIST_DIR}/schemas/*.fbs)

add_executable(make_records ${CMAKE_CURRENT_LIST_DIR}/tools/MakeRecords.cpp)
target_link_libraries(make_records PRIVATE flatbuffers)
target_compile_options(make_records PRIVATE -fno-sanitize=all)
target_link_options(make_records PRIVATE -fno-sanitize=all)

set(made ${result}/MasterTables.cpp)
foreach(schema ${schemas})
    file(STRINGS ${schema} row REGEX "^table .*Client { Id|^table .*Client { Level")
    string(REGEX REPLACE "^table (.*)Client .*" "\\1" name "${row}")
    list(APPEND made ${result}/${name}Master.h)

    get_filename_component(stem ${schema} NAME_WE)
    add_custom_command(OUTPUT ${result}/${stem}_generated.h
        COMMAND ${FLATC} --cpp --cpp-std c++17 --no-warnings -o ${result} ${schema}
        DEPENDS ${schema} VERBATIM)
    target_sources(game PRIVATE ${result}/${stem}_generated.h)
endforeach()

add_custom_command(OUTPUT ${made}
    COMMAND make_records ${result} ${schemas}
    DEPENDS make_records ${schemas} COMMENT "Master tables" VERBATIM)
target_sources(game PRIVATE ${made})
target_include_directories(game PUBLIC ${CMAKE_BINARY_DIR})
