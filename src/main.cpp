/*
 * Passes the arguments on to `launch`, without the program name where there is one.
 */
#include <string_view>
#include <vector>

#include "app/Launcher.h"

int main(int argc, char** argv) {
    return quellan::launch(std::vector<std::string_view>(argv + (argc > 0), argv + argc));
}
