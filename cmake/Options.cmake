# What every target of the project is compiled with.
add_library(project_options INTERFACE)
target_compile_options(project_options INTERFACE
  -Wall -Wextra -Wpedantic -Wshadow -Wnon-virtual-dtor -Woverloaded-virtual
  # Paths in reports start at the project's folder, also where a compiler cache with a base folder
  # (CCACHE_BASEDIR) makes them relative to the build folder.
  -fmacro-prefix-map=${CMAKE_SOURCE_DIR}/= -fmacro-prefix-map=../=)

# A newer compiler's new warning must not keep a player from the game.
if(TILLBROOK_WARNINGS_ARE_ERRORS)
  target_compile_options(project_options INTERFACE -Werror)
endif()

if(TILLBROOK_SANITIZE)
  set(SANITIZERS -fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  # Unoptimised and with line numbers only, this compiles three times as fast.
  add_compile_options(${SANITIZERS} -O0 -g1)
  add_link_options(${SANITIZERS})
endif()

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()
