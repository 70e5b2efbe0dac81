#pragma once
#include <optional>
#include <string_view>

#include "Level.h"

// What the words of a level file mean to the search. The game has read and checked them before.
//
// A new word needs a row here, or its levels are refused. What behaves like something known takes its row over:
// {"pebble", Thing::Stone}. A rule of its own also needs its lines in Level.h: a kind of Thing and its case in
// `isThere`, or a field of Snake and who asks for it (`canMove`, `mayEnter`, `taken`).

struct BoardWord {
  std::string_view word;
  std::optional<Thing::Kind> thing = {};  // stands on each of its cells, with the number, colour or snakes of the word
};
constexpr BoardWord boardWords[] = {
    {"apple", Thing::Apple},
    {"baby", Thing::Baby},
    {"bucket", Thing::Bucket},
    {"crate", Thing::Crate},
    {"fireworkWall", Thing::FireworkWall},
    {"spool", Thing::Spool},
    {"stone", Thing::Stone},
    {"turretTarget", Thing::Target},
    {"wall", Thing::Wall},
    // LevelReader.h has a few lines for each of these.
    {"box"},
    {"floor"},
    {"frozen"},
    {"gate"},
    {"hole"},
    {"length"},
    {"once"},
    {"restricted"},
    {"ribbon"},
    {"sides"},
    {"skate"},
    {"smoke"},
    {"spawner"},
    {"vacuum"},
};

// What a snake gets from the word. A row without anything changes no way to win.
struct SnakeWord {
  std::string_view word;
  bool Snake::* is = nullptr;
  int Snake::* number = nullptr;      // or a colour, or a name
  uint32_t Snake::* cells = nullptr;  // of its body
  bool holdsSnakes = false;           // of these colours, one after the other
};
constexpr SnakeWord snakeWords[] = {
    {"bomb", .is = &Snake::hurry},
    {"bonus", .is = &Snake::hurry},
    {"carries", .number = &Snake::carries},
    {"dirty", .is = &Snake::dirty},
    {"firework", .is = &Snake::firework},
    {"frozen", .number = &Snake::frozen},
    {"headOnly", .is = &Snake::headOnly},
    {"hidden", .number = &Snake::hidden},
    {"hollow", .cells = &Snake::hollow},
    {"key", .number = &Snake::key},
    {"lock", .number = &Snake::lock},
    {"masked"},
    {"matryoshka", .is = &Snake::dolls, .holdsSnakes = true},
    {"medic", .number = &Snake::medic},
    {"mother", .is = &Snake::mother},
    {"rope", .number = &Snake::rope},
    {"royal", .is = &Snake::royal},
    {"scissors", .is = &Snake::scissors},
    {"sick", .is = &Snake::sick},
    {"sliced"},  // LevelReader.h
    {"stacked", .holdsSnakes = true},
    {"straight", .is = &Snake::straight},
    {"turret", .number = &Snake::turret},
    {"tutorial"},
    {"worker", .cells = &Snake::worker},
};

// Of the whole level.
constexpr std::string_view levelWords[] = {"links", "tool", "tutorial"};
