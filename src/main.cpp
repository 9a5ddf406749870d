// Lotus River in a window. `./play` builds and starts it.
#include "core/chance.h"
#include "game.h"

#include <chrono>
#include <cstdio>
#include <string_view>

namespace {
constexpr const char *usage = R"(Lotus River

  ./play                     plays
  ./play --offline           plays without the small game server that the game brings along
  ./play --server HOST:PORT  plays on another server
  ./play --data FOLDER       keeps the player's files there
  ./play --debug             shows what only the game's makers need
)";

struct Options {
  GameSetup game;
  bool understood = true;
};

Options readOptions(int count, char **words) {
  Options options;
  for (int i = 1; i < count; ++i) {
    const std::string_view word = words[i];
    const bool has_value = i + 1 < count;
    if (word == "--offline")
      options.game.offline = true;
    else if (word == "--server" && has_value)
      options.game.server = words[++i];
    else if (word == "--data" && has_value)
      options.game.data = words[++i];
    else if (word == "--debug")
      options.game.debug = true;
    else
      options.understood = false;
  }
  return options;
}
} // namespace

int main(int count, char **words) {
  const Options options = readOptions(count, words);
  if (!options.understood) {
    std::fputs(usage, stderr);
    return 2;
  }
  seedChance(static_cast<std::uint64_t>(
      std::chrono::system_clock::now().time_since_epoch().count()));
  if (playInWindow(options.game))
    return 0;
  std::fputs("Lotus River needs a display: start it from a desktop session.\n",
             stderr);
  return 1;
}
