# The JDK whose compiler is on the path: its headers, its virtual machine and its tools.
find_program(JAVAC_ON_PATH javac REQUIRED)
file(REAL_PATH ${JAVAC_ON_PATH} JAVAC)
cmake_path(GET JAVAC PARENT_PATH JDK_BIN)
cmake_path(GET JDK_BIN PARENT_PATH JDK)
set(JAVA_AWT_LIBRARY ${JDK}/lib)
set(JAVA_AWT_INCLUDE_PATH ${JDK}/include)
set(JAVA_INCLUDE_PATH ${JDK}/include CACHE PATH "JNI headers")
set(JAVA_INCLUDE_PATH2 ${JDK}/include/linux CACHE PATH "JNI headers of the platform")
set(JAVA_JVM_LIBRARY ${JDK}/lib/server/libjvm.so CACHE FILEPATH "Java virtual machine")
find_package(JNI REQUIRED)

# A target for a jar in the build folder, of all Java sources below the current folder. They may use the
# classes of another jar there.
function(add_jar_of_folder target jar)
  cmake_parse_arguments(PARSE_ARGV 2 JAR "" USES "")
  list(TRANSFORM JAR_USES PREPEND ${CMAKE_BINARY_DIR}/)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.java)
  set(classes ${CMAKE_CURRENT_BINARY_DIR}/classes)
  add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/${jar}
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${classes}
    COMMAND ${JDK_BIN}/javac --release 17 -encoding UTF-8 -Xlint:all
      $<$<BOOL:${TILLBROOK_WARNINGS_ARE_ERRORS}>:-Werror> "$<$<BOOL:${JAR_USES}>:-cp;${JAR_USES}>"
      -d ${classes} ${sources}
    COMMAND ${JDK_BIN}/jar --create --file ${CMAKE_BINARY_DIR}/${jar} -C ${classes} .
    DEPENDS ${sources} ${JAR_USES} COMMAND_EXPAND_LISTS VERBATIM)
  add_custom_target(${target} ALL DEPENDS ${CMAKE_BINARY_DIR}/${jar})
endfunction()
