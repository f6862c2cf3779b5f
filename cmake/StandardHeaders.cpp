// CMake precompiles headers for a target with sources only. The others reuse those of this one (see Compiling.cmake).
