/*
 * Turns the program's arguments into one action and a map of launch parameters, and holds the help
 * text. Parsing goes from left to right and stops at the first argument that asks for help or the
 * version, or that is malformed. Parameter names are not checked against the help text.
 */
#include "app/CommandLine.h"

#include <fmt/core.h>

#include <cstddef>

namespace quellan {

CommandLine CommandLine::parse(std::span<const std::string_view> arguments) {
    CommandLine line;
    for (const std::string_view argument : arguments) {
        if (argument == "--help" || argument == "-h") {
            // Returns a fresh result, so parameters read before it are dropped.
            return {Action::ShowHelp};
        }
        if (argument == "--version") {
            return {Action::ShowVersion};
        }
        const std::size_t equals = argument.find('=');
        // An equals sign at index 2 means an empty name, as in `--=x`.
        if (!argument.starts_with("--") || equals == std::string_view::npos || equals == 2) {
            // Only the name is repeated, since the value may be a token.
            return {
                Action::ShowError, {}, fmt::format("'{}' is not of the form --name=value", argument.substr(0, equals))};
        }
        // For `--lang=de-DE` the sign is at 6, so the name is the 4 characters from 2 and the
        // value starts at 7. Only the first sign splits, so a URL may contain more. A repeated
        // name keeps its last value.
        line.parameters[std::string(argument.substr(2, equals - 2))] = argument.substr(equals + 1);
    }
    return line;
}

std::string_view CommandLine::help() {
    return R"(Usage: quellan [--name=value ...]

Run a transport company on a distant planet.

  --lang=CODE             language of the texts: en-US or de-DE (default: the system's)
  --masterUrl=URL         the master server, which lists the game servers
  --accountUrl=URL        the account server
  --deployment=FILE       addresses, ids and links that replace the built-in ones
  --root=PREFIX           folder or URL put before every asset path; end it with a slash
  --token=TOKEN           log in with this token
  --s=ID                  the server to recommend to a new player
  --colony=ID             the colony to preselect
  --u=ID                  the player who sent the invitation
  --referrer=TEXT, --partnerId=TEXT, --aff_sub=TEXT, --transaction_ID=TEXT
                          referral data, sent when an account is made
  --canvas=true           running inside the social network's page
  --kongregateFrame=true  running inside the game portal's frame

  --help                  show this and exit
  --version               show the version and exit
)";
}

} // namespace quellan
