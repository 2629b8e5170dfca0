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
  # Each place that is watched for undefined behaviour is a global. Guarding and registering these, too, would
  # quadruple the data of a program and the time it takes to start; so no global's bounds are watched.
  add_compile_options(${SANITIZERS} --param asan-globals=0 -O1 -g1)
  add_link_options(${SANITIZERS})
  # The sanitizers' own branches lead the compiler to wrong guesses here.
  target_compile_options(project_options INTERFACE -Wno-maybe-uninitialized)
endif()

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

# asio would choose for each file how it allocates, by what the file has included before it. All must agree.
set(ASIO_ALLOCATES_ALIGNED ASIO_HAS_STD_ALIGNED_ALLOC=1)

# What nearly every file reads, compiled once for each library that names it as its precompiled headers. Files include
# what they use all the same.
set(COMMON_HEADERS <algorithm> <array> <cmath> <cstdint> <functional> <map> <memory> <optional> <set> <string>
  <string_view> <unordered_map> <utility> <vector> [["NQ/AMF/NQAmfCpp.h"]])
