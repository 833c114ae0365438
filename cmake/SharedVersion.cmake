# Makes the SharedVersion of net/protocol/shared_version.h: a digest of what a game and its server must agree on. That is
# the code of the layers that both run, without comments, and the names by which the content uses the game's code.
if(NOT CMAKE_SCRIPT_MODE_FILE)
  file(GLOB_RECURSE SOURCES CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/src/*.h ${PROJECT_SOURCE_DIR}/src/*.cpp)
  set(SOURCE_LIST ${PROJECT_BINARY_DIR}/sources.txt) # Changes when a file was removed.
  file(GENERATE OUTPUT ${SOURCE_LIST} CONTENT "${SOURCES}")
  set(SHARED_VERSION ${PROJECT_BINARY_DIR}/shared_version.cpp)
  add_custom_command(
    OUTPUT ${SHARED_VERSION}
    COMMAND ${CMAKE_COMMAND} -D SOURCE=${PROJECT_SOURCE_DIR}/src -D OUTPUT=${SHARED_VERSION} -P ${CMAKE_CURRENT_LIST_FILE}
    DEPENDS ${SOURCES} ${SOURCE_LIST} ${CMAKE_CURRENT_LIST_FILE}
    COMMENT "Finding out which games and servers fit together" VERBATIM)
  target_sources(net_protocol_layer PRIVATE ${SHARED_VERSION})
  return()
endif()

set(SHARED)
foreach(LAYER coreobjects datacenters geo net/protocol simulation)
  file(GLOB_RECURSE FILES ${SOURCE}/${LAYER}/*.h ${SOURCE}/${LAYER}/*.cpp)
  foreach(FILE ${FILES})
    file(READ ${FILE} CODE)
    string(REGEX REPLACE "(//|#include)[^\n]*" "" CODE "${CODE}")
    string(REGEX REPLACE "[ \n]+" "" CODE "${CODE}")
    string(APPEND SHARED "${CODE}")
  endforeach()
endforeach()

# Components with their fields and methods, the guides' steps with theirs, names of choices, and the numbers of texts.
set(NAMES)
file(GLOB_RECURSE FILES ${SOURCE}/*.h ${SOURCE}/*.cpp)
foreach(FILE ${FILES})
  file(STRINGS ${FILE} LINES REGEX "type\\.[A-Z][a-z]+\\(\"|REGISTER_COMPONENT\\(|WLLocalization::Get\\([0-9]")
  string(REGEX MATCHALL "type\\.[A-Z][a-z]+\\(\"[^\"]*\", &[A-Za-z0-9_]+|REGISTER_COMPONENT\\([^)]*|::Get\\([0-9]+" FOUND
         "${LINES}")
  list(APPEND NAMES ${FOUND})
  file(READ ${FILE} CODE)
  string(REGEX MATCHALL "GUIDE_[A-Z]+\\(Guide[A-Za-z]+(,[ \n]*\\([^)]*)?|EnumNames Names\\([^};]*" FOUND "${CODE}")
  string(REGEX REPLACE "[ \n]+" "" FOUND "${FOUND}")
  list(APPEND NAMES ${FOUND})
endforeach()
list(SORT NAMES)
list(REMOVE_DUPLICATES NAMES)

string(SHA256 VERSION "${SHARED}${NAMES}")
string(SUBSTRING ${VERSION} 0 16 VERSION)
file(CONFIGURE OUTPUT ${OUTPUT} @ONLY CONTENT [[
#include "net/protocol/shared_version.h"

const std::string_view SharedVersion = "@VERSION@";
]])
