# A layer is a folder under src/. Its declaration names the layers and libraries that it may use; their dependencies are
# transitive. The same declaration links the programs and feeds the check that no file includes past its layer.

# Compiles the sources of each folder as one unity file, which takes a third of the time: most of it goes into headers.
function(group_by_folder TARGET)
  set_target_properties(${TARGET} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
  foreach(SOURCE ${ARGN})
    cmake_path(GET SOURCE PARENT_PATH FOLDER)
    cmake_path(RELATIVE_PATH FOLDER BASE_DIRECTORY ${PROJECT_SOURCE_DIR})
    string(REPLACE "/" "_" GROUP ${FOLDER})
    set_source_files_properties(${SOURCE} PROPERTIES UNITY_GROUP ${GROUP})
  endforeach()
endfunction()

# add_layer(engine/core USES base LINKS SDL2::SDL2). WITH names further folders that belong to the same layer.
function(add_layer FOLDER)
  cmake_parse_arguments(PARSE_ARGV 1 LAYER "" "" "WITH;USES;LINKS")
  string(REPLACE "/" "_" NAME ${FOLDER})

  set(FOLDERS ${FOLDER} ${LAYER_WITH})
  list(TRANSFORM FOLDERS REPLACE ".+" "${PROJECT_SOURCE_DIR}/src/\\0/*.cpp" OUTPUT_VARIABLE PATTERNS)
  file(GLOB_RECURSE SOURCES CONFIGURE_DEPENDS ${PATTERNS})
  add_library(${NAME} OBJECT ${SOURCES})
  group_by_folder(${NAME} ${SOURCES})
  target_include_directories(${NAME} PUBLIC ${PROJECT_SOURCE_DIR}/src)
  target_link_libraries(${NAME} PUBLIC ${LAYER_LINKS})

  set(CLOSURE ${FOLDERS})
  foreach(USED ${LAYER_USES})
    string(REPLACE "/" "_" USED_NAME ${USED})
    get_target_property(USED_CLOSURE ${USED_NAME} LAYER_CLOSURE)
    get_target_property(USED_LIBRARIES ${USED_NAME} INTERFACE_LINK_LIBRARIES)
    if(USED_LIBRARIES)
      target_link_libraries(${NAME} PUBLIC ${USED_LIBRARIES})
    endif()
    list(APPEND CLOSURE ${USED_CLOSURE})
  endforeach()
  list(REMOVE_DUPLICATES CLOSURE)
  set_target_properties(${NAME} PROPERTIES LAYER_CLOSURE "${CLOSURE}")
  list(JOIN CLOSURE " " ALLOWED)
  foreach(OWN ${FOLDERS})
    set_property(GLOBAL APPEND PROPERTY LAYER_TABLE "${OWN}: ${ALLOWED}")
  endforeach()
  foreach(OTHER ${LAYER_WITH})
    string(REPLACE "/" "_" OTHER ${OTHER})
    add_library(${OTHER} ALIAS ${NAME})
  endforeach()
endfunction()

# use_layers(TARGET folder...) links whole layers, so that the linker keeps their self-registering objects.
function(use_layers TARGET)
  set(CLOSURE)
  foreach(FOLDER ${ARGN})
    string(REPLACE "/" "_" NAME ${FOLDER})
    get_target_property(USED ${NAME} LAYER_CLOSURE)
    list(APPEND CLOSURE ${USED})
  endforeach()
  list(REMOVE_DUPLICATES CLOSURE)
  list(TRANSFORM CLOSURE REPLACE "/" "_")
  target_link_libraries(${TARGET} PRIVATE ${CLOSURE})
endfunction()

# add_program(shot USES engine/render): one program from the files in src/programs/shot.
function(add_program NAME)
  cmake_parse_arguments(PARSE_ARGV 1 PROGRAM "" "" "USES;LINKS")
  file(GLOB SOURCES CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/src/programs/${NAME}/*.cpp)
  add_executable(${NAME} ${SOURCES})
  group_by_folder(${NAME} ${SOURCES})
  target_link_libraries(${NAME} PRIVATE ${PROGRAM_LINKS})
  use_layers(${NAME} ${PROGRAM_USES})
endfunction()

# Runs the check with every build.
function(check_layers)
  get_property(TABLE GLOBAL PROPERTY LAYER_TABLE)
  list(JOIN TABLE "\n" TABLE)
  file(WRITE ${PROJECT_BINARY_DIR}/layers.txt "${TABLE}\n")
  add_custom_target(layers ALL
    COMMAND ${CMAKE_COMMAND} -D SOURCE=${PROJECT_SOURCE_DIR}/src -D TABLE=${PROJECT_BINARY_DIR}/layers.txt
            -P ${PROJECT_SOURCE_DIR}/cmake/CheckLayers.cmake
    COMMENT "Checking that no file includes past its layer" VERBATIM)
endfunction()
