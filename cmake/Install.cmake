# `cmake --install`: the client with its assets, a desktop entry and an icon.
#
# The client looks for its assets beside the folder of its own file, so both go into one private folder, and bin/
# gets a link.

set(home lib/quellan)
install(TARGETS quellan DESTINATION ${home}/bin)
install(DIRECTORY ${PROJECT_BINARY_DIR}/assets DESTINATION ${home} PATTERN embedded EXCLUDE PATTERN ".*" EXCLUDE)
install(CODE "
    set(bin \"\$ENV{DESTDIR}\${CMAKE_INSTALL_PREFIX}/bin\")
    file(MAKE_DIRECTORY \"\${bin}\")
    file(CREATE_LINK ../${home}/bin/quellan \"\${bin}/quellan\" SYMBOLIC)")
install(FILES cmake/quellan.desktop DESTINATION share/applications)
install(FILES ${PROJECT_BINARY_DIR}/assets/embedded/pictures/icon.png
        DESTINATION share/icons/hicolor/256x256/apps RENAME quellan.png)
