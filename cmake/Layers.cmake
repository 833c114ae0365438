# A layer is a folder under src/. Its declaration names the layers and libraries that it may use; their dependencies are
# transitive. The same declaration links the programs and feeds the check that no file includes past its layer.

# Compiles eight sources as one unity file: most of the time goes into headers, and with more the compiler needs over 1 GB.
function(group_sources TARGET)
  set_target_properties(${TARGET} PROPERTIES UNITY_BUILD ON UNITY_BUILD_BATCH_SIZE 8)
endfunction()

# The target of the layer in a folder: engine_core_layer. A program may have the plain name.
function(layer_target FOLDER RESULT)
  string(REPLACE "/" "_" NAME ${FOLDER})
  set(${RESULT} ${NAME}_layer PARENT_SCOPE)
endfunction()

# add_layer(engine/core USES base LINKS SDL2::SDL2)
function(add_layer FOLDER)
  cmake_parse_arguments(PARSE_ARGV 1 LAYER "" "" "USES;LINKS")
  layer_target(${FOLDER} NAME)
  file(GLOB_RECURSE SOURCES CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/src/${FOLDER}/*.cpp)
  add_library(${NAME} OBJECT ${SOURCES})
  group_sources(${NAME})
  target_include_directories(${NAME} PUBLIC ${PROJECT_SOURCE_DIR}/src)
  target_link_libraries(${NAME} PUBLIC ${LAYER_LINKS})

  set(CLOSURE ${FOLDER})
  foreach(USED ${LAYER_USES})
    layer_target(${USED} USED_NAME)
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
  set_property(GLOBAL APPEND PROPERTY LAYER_TABLE "${FOLDER}: ${ALLOWED}")
endfunction()

# use_layers(TARGET folder...) links whole layers, so that the linker keeps their self-registering objects.
function(use_layers TARGET)
  set(CLOSURE)
  foreach(FOLDER ${ARGN})
    layer_target(${FOLDER} NAME)
    get_target_property(USED ${NAME} LAYER_CLOSURE)
    list(APPEND CLOSURE ${USED})
  endforeach()
  list(REMOVE_DUPLICATES CLOSURE)
  list(TRANSFORM CLOSURE REPLACE "/" "_")
  list(TRANSFORM CLOSURE APPEND "_layer")
  target_link_libraries(${TARGET} PRIVATE ${CLOSURE})
endfunction()

# add_program(shot USES engine/render): one program from the files in src/programs/shot.
function(add_program NAME)
  cmake_parse_arguments(PARSE_ARGV 1 PROGRAM "" "" "USES;LINKS")
  file(GLOB SOURCES CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/src/programs/${NAME}/*.cpp)
  add_executable(${NAME} ${SOURCES})
  group_sources(${NAME})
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
