/*
 * Checks reading, writing and parsing of JSON texts, and the field descriptions they rest on. Most
 * tests read or write a struct in one or more of the three dialects and compare the result with an
 * expected value; others look at the tree or at thrown and logged messages. Pet gathers many kinds
 * of fields, Trick and its heirs stand for pointers to several kinds, and Seat for references that
 * the caller reads. Default member values matter, as they show whether a record was made anew or
 * filled.
 */
#include "engine/Json.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/Random.h"
#include "tests/LogCapture.h"

namespace Vesko {
namespace {

enum class Mood { Calm = -1, Happy = 3 };
VES_ENUM(Mood, Calm, Happy)

struct Coat {
  int buttons = 4;
  std::string colour = "red";
  auto operator<=>(const Coat&) const = default;
};
VES_FIELDS(Coat, buttons, colour)

struct Pet {
  std::int64_t born = 0;
  std::uint64_t chip = 0;
  float weight = 1;
  std::uint8_t legs = 4;
  bool isAwake = true;
  Mood mood = Mood::Calm;
  Vec3 place{0};
  Color fur;
  Coat coat;
  std::vector<Coat> wardrobe;
  std::map<int, std::string> visits;
  std::map<std::string, Coat> lent;
  std::map<Coat, bool> washed;
  std::unordered_map<Mood, float> moods;
  std::set<std::string> friends;
  std::optional<Coat> spare;
  std::array<int, 3> marks{};
  std::vector<Pet> young;
  // Left out of VES_FIELDS below, so no text holds it and it keeps 7 on both sides of a
  // comparison.
  int notStored = 7;
  bool operator==(const Pet&) const = default;
};
VES_FIELDS(Pet, born, chip, weight, legs, isAwake, mood, place, fur, coat, wardrobe, visits, lent, washed, moods,
           friends, spare, marks, young)

struct Judged {
  virtual ~Judged() = default;
  int points = 0;
};

// Judged comes first, so Coat does not lie at the start of a Show, and a field of Coat is only
// found with the right offset.
struct Show : Judged, Coat {
  int prize = 0;
};
VES_FIELDS_FROM(Show, Coat, prize)

Pet Rich() {
  Pet pet;
  pet.born = std::numeric_limits<std::int64_t>::max();
  pet.chip = std::numeric_limits<std::uint64_t>::max();
  pet.weight = 0.1f;
  pet.mood = Mood::Happy;
  pet.place = {1.5f, -2, 1e-7f};
  pet.coat = {6, "a \"quoted\"\n\x01 ü"};
  pet.wardrobe = {{1, "a"}, {2, ""}};
  pet.visits = {{-3, "x"}, {10, "y"}};
  pet.lent = {{"uncle", {3, "b"}}};
  pet.washed = {{{1, "a"}, true}, {{2, "b"}, false}};
  pet.moods = {{Mood::Calm, 0.5f}, {Mood::Happy, 1}};
  pet.friends = {"cat", "dog"};
  pet.spare = Coat{9, "c"};
  pet.marks = {1, 2, 3};
  pet.young = {Pet(), Pet()};
  pet.young[1].legs = 3;
  return pet;
}

TEST(Json, EveryKindOfValueReadsBackEqual) {
  for (Dialect dialect : {Dialect::Document, Dialect::Engine, Dialect::Authored})
    for (bool indented : {false, true}) {
      Pet read;
      ReadJson(WriteJson(Rich(), dialect, indented), read, dialect);
      EXPECT_EQ(read, Rich()) << WriteJson(read, dialect, true);
    }
}

TEST(Json, TheDialectsWriteContainersTheirOwnWay) {
  Pet pet;
  pet.visits = {{5, "x"}};
  pet.friends = {"cat"};
  const Json document = Json::Parse(WriteJson(pet, Dialect::Document)),
             engine = Json::Parse(WriteJson(pet, Dialect::Engine));
  EXPECT_EQ(document.At("visits").Write(), R"({"5":"x"})");
  EXPECT_EQ(document.At("friends").Write(), R"(["cat"])");
  EXPECT_EQ(engine.At("visits").Write(), R"({"keys":[5],"values":["x"]})");
  EXPECT_EQ(engine.At("friends").Write(), R"({"keys":["cat"]})");
  EXPECT_EQ(document.At("mood").Write(), "-1");
  EXPECT_EQ(document.Members().front().first, "born");
  EXPECT_EQ(document.Members().back().first, "young");
}

TEST(Json, WhatTheTextLeavesOutKeepsItsValue) {
  const char* text = R"({"coat":{"buttons":1},"wardrobe":[{"buttons":8}],"visits":{"1":"new"},"unknown":[{}]})";
  Pet before = Rich();

  Pet fresh = before;
  // In Document a record is made anew by default, so the coat gets the default red and not the
  // colour it had. A member that the text doesn't name, such as friends, stays.
  ReadJson(text, fresh, Dialect::Document);
  EXPECT_EQ(fresh.coat, (Coat{1, "red"}));  // made anew, then filled
  EXPECT_EQ(fresh.wardrobe, std::vector<Coat>({{8, "red"}}));
  EXPECT_EQ(fresh.visits, (std::map<int, std::string>{{1, "new"}}));
  EXPECT_EQ(fresh.friends, before.friends);

  Pet inPlace = before;
  // InPlace keeps what is there: two coats and one more make 3, and the key 1 joins -3 and 10 in
  // visits.
  ReadJson(text, inPlace, Dialect::Document, Fill::InPlace);
  EXPECT_EQ(inPlace.coat, (Coat{1, before.coat.colour}));
  EXPECT_EQ(inPlace.wardrobe.size(), 3u);
  EXPECT_EQ(inPlace.visits.size(), 3u);
  ReadJson(R"({"lent":{"uncle":{"buttons":1}}})", inPlace, Dialect::Document, Fill::InPlace);
  EXPECT_EQ(inPlace.lent.at("uncle"), (Coat{1, "red"}));  // entries are replaced, not filled

  Pet settings = before;
  // Engine fills records in place even with the default Fill, but lists and maps are still
  // replaced. The key 2 has no value beside it and is dropped.
  ReadJson(R"({"coat":{"buttons":1},"wardrobe":[{"buttons":8}],"visits":{"keys":[1,2],"values":["new"]}})", settings,
           Dialect::Engine);
  EXPECT_EQ(settings.coat, (Coat{1, before.coat.colour}));
  EXPECT_EQ(settings.wardrobe, std::vector<Coat>({{8, "red"}}));
  EXPECT_EQ(settings.visits, (std::map<int, std::string>{{1, "new"}}));
  // Without a "keys" member the container stays as it was instead of becoming empty.
  ReadJson(R"({"visits":{},"friends":{}})", settings, Dialect::Engine);
  EXPECT_EQ(settings.visits.size(), 1u);
  EXPECT_EQ(settings.friends, before.friends);
}

TEST(Json, AuthoredFilesHaveShortForms) {
  Pet pet;
  ReadJson(R"({ // a comment
    "place": [1, 2, 3], "fur": "#FF000080", /* another
    one */ "mood": "Happy", "friends": ["cat"], "lent": {"uncle": {"buttons": 2}},
  })",
           pet, Dialect::Authored);
  EXPECT_EQ(pet.place, Vec3(1, 2, 3));
  EXPECT_EQ(pet.fur, (Color{1, 0, 0, 128 / 255.0f}));
  EXPECT_EQ(pet.mood, Mood::Happy);
  EXPECT_EQ(pet.lent.at("uncle").buttons, 2);
}

TEST(Json, FaultyTextsNameThePlaceAndChangeNothing) {
  struct Case {
    const char *text, *error;
  };
  // Some faults are found by the parser, others when a value doesn't fit its field. Many texts
  // begin with a good "legs": 3, which differs from the default 4, so a half-read Pet would be
  // noticed. 2:10 in the first case is the quote that opens "x", counted from the start of its own
  // line.
  for (auto [text, error] : {
           Case{"{\"legs\": 3,\n \"born\": \"x\"}", "pet.json:2:10: a whole number is needed here, not a text"},
           Case{"{\"legs\": 256}", "pet.json:1:10: this number is too large or too small here"},
           Case{"{\"legs\": -1}", "pet.json:1:10: this number is too large or too small here"},
           Case{"{\"legs\": 3,}", "pet.json:1:12: a name in quotes is missing here"},
           Case{"{\"legs\": 3", "pet.json:1:11: a comma or } is missing here"},
           Case{"{\"legs\": 3} x", "pet.json:1:13: the text should end here"},
           Case{"{\"legs\": 3, \"marks\": [1,2,3,4]}", "pet.json:1:22: at most 3 elements go here"},
           Case{"{\"legs\": 3, \"coat\": []}", "pet.json:1:21: an object is needed here, not a list"},
           Case{"{\"legs\": 1e999}", "pet.json:1:10: this number is too large or too small here"},
           Case{"{\"born\": 9223372036854775808}", "pet.json:1:10: this number is too large or too small here"},
           Case{"{\"weight\": 1e39}", "pet.json:1:12: this number is too large or too small here"},
           Case{"{\"weight\": 1.}", "pet.json:1:14: a digit is missing here"},
           Case{"{\"weight\": 01}", "pet.json:1:13: a comma or } is missing here"},
           Case{"{\"weight\": NaN}", "pet.json:1:12: a value is missing here"},
           Case{"{\"visits\": {\"1x\": \"\"}}", "pet.json:1:19: '1x' can't be a key here"},
           Case{"", "pet.json:1:1: the text ends too early"},
       }) {
    Pet pet;
    try {
      ReadJson(text, pet, Dialect::Document, Fill::Fresh, "pet.json");
      ADD_FAILURE() << text;
    } catch (const JsonError& caught) {
      EXPECT_STREQ(caught.what(), error) << text;
    }
    EXPECT_EQ(pet, Pet());
  }
  // Far deeper than the parser goes: this has to end in an error, not in an exhausted stack.
  EXPECT_THROW(Json::Parse(std::string(100000, '[')), JsonError);
}

TEST(Json, DamagedTextsNeverDoHarm) {
  RandomGenerator random(3);
  // The length is given because the last character is a zero byte, which a length found by
  // searching for the terminator would leave out.
  constexpr std::string_view bytes("{}[],:\"\\0-9eu/*\x80\n\0", 18);
  for (int i = 0; i < 900; ++i) {
    // The remainders by 3 and 2 together go through all six pairs of dialect and indentation, 150
    // times each.
    const auto dialect = static_cast<Dialect>(i % 3);
    std::string text = WriteJson(Rich(), dialect, i % 2 == 0);
    for (int change = random.Range(1, 4); change > 0; --change) {
      const auto at = static_cast<std::size_t>(random.Range(0, static_cast<int>(text.size())));
      if (random.Range(0, 2))
        text[at] = bytes[static_cast<std::size_t>(random.Range(0, static_cast<int>(bytes.size())))];
      else
        text.erase(at, static_cast<std::size_t>(random.Range(1, 30)));
    }
    Pet pet;
    try {
      const Json tree = Json::Parse(text, {}, Json::Syntax::Authored);
      EXPECT_EQ(Json::Parse(tree.Write()), tree) << text;
      ReadJson(text, pet, dialect);
    } catch (const JsonError& error) {
      // A text may still be good after the damage; then nothing is asked of the Pet. After an
      // error it has to be untouched.
      EXPECT_EQ(pet, Pet()) << error.what();
    }
  }
}

TEST(Json, NumbersAreExact) {
  // 16777217 lies just beyond the whole numbers that a float holds without gaps and becomes
  // 16777216; 3.4028235e38 is the largest float, and 1e-38 lies below the normal range. For the
  // last value JsonWriter::Number has a rule of its own.
  for (float value : {0.1f, 1e-38f, 3.4028235e38f, 16777217.0f, 7.038531e-26f}) {
    std::vector<float> one{value}, read;
    ReadJson(WriteJson(one, Dialect::Document), read, Dialect::Document);
    EXPECT_EQ(read, one);
  }
  EXPECT_EQ(WriteJson(std::vector<float>{0.1f, 2, -0.0f, std::numeric_limits<float>::infinity()}, Dialect::Document),
            "[0.1,2.0,-0.0,null]");
}

TEST(Json, EscapedCharactersBecomeUtf8) {
  struct Case {
    const char *text, *means;
  };
  // In order: characters of two and three bytes, a pair that makes one character, a first half
  // followed by an ordinary escape, and a second half alone. Each lone half becomes U+FFFD, and
  // the A behind the first one survives.
  for (auto [text, means] : {Case{R"("\u00fc\u20AC")", "ü€"}, Case{R"("\ud83d\ude00")", "😀"},
                             Case{R"("\ud83d\u0041")", "\uFFFDA"}, Case{R"("\ude00\/\n")", "\uFFFD/\n"}})
    EXPECT_EQ(Json::Parse(text).AsText(), means) << text;
}

// Rows of several kinds.
struct Trick {
  std::string id;
  int points = 1;
  virtual ~Trick() = default;
};
VES_FIELDS(Trick, id, points)

struct JumpTrick : Trick {
  float height = 2;
  JumpTrick() { id = "jump"; }
};
VES_FIELDS_FROM(JumpTrick, Trick, height)

struct NamedTrick : Judged, Trick {  // its base doesn't lie at its start
  std::string name;
  NamedTrick() { id = "named"; }
};
VES_FIELDS_FROM(NamedTrick, Trick, name)

VES_KINDS(Trick, JumpTrick, NamedTrick)

struct Round {
  int number = 0;
  std::shared_ptr<Trick> trick;
};
VES_FIELDS(Round, number, trick)

struct Programme {
  std::vector<Round> rounds;
  std::vector<std::shared_ptr<Trick>> encores;
};
VES_FIELDS(Programme, rounds, encores)

TEST(Json, RowsOfSeveralKindsNameTheirStruct) {
  Programme read;
  // The second row has no "type", only an id, and still becomes a JumpTrick. The rounds use the
  // list form of records, so 1 and 2 go to `number`.
  ReadJson(R"({"rounds": [[1, {"type": "NamedTrick", "name": "roll", "points": 5}],
                          [2, {"id": "jump", "height": 3}]],
               "encores": [{"type": "JumpTrick"}]})",
           read, Dialect::Authored);
  // The copy shares its tricks with `read` through the shared_ptrs, so the reads below have to
  // make new tricks instead of refilling these.
  const Programme copy = read;
  for (Dialect dialect : {Dialect::Document, Dialect::Engine, Dialect::Authored}) {
    const std::string text = WriteJson(copy, dialect);
    EXPECT_EQ(text, R"({"rounds":[{"number":1,"trick":{"type":"NamedTrick","id":"named","points":5,"name":"roll"}},)"
                    R"({"number":2,"trick":{"type":"JumpTrick","id":"jump","points":1,"height":3.0}}],)"
                    R"("encores":[{"type":"JumpTrick","id":"jump","points":1,"height":2.0}]})");
    ReadJson(text, read, dialect);
    EXPECT_EQ(WriteJson(read, dialect), text);
  }

  ReadJson(R"({"rounds": [{"trick": {"type": "JumpTrick", "height": 9}}]})", read, Dialect::Engine);
  EXPECT_EQ(dynamic_cast<NamedTrick&>(*copy.rounds[0].trick).name, "roll") << "a copy changed with the original";
}

TEST(Json, AnUnknownKindCostsItsRowOnly) {
  LogCapture log;
  Programme read;
  // Rows 2 and 3 are dropped, one for an unknown type, the other because neither a type nor an id
  // tells its kind. Rows 1 and 4 stay, so index 1 holds number 4.
  ReadJson(R"({"rounds": [[1, {"type": "JumpTrick"}],
  [2, {"type": "SwimTrick", "depth": 3}], [3, {"points": 3}], [4, {"id": "named"}]], "encores": [{"id": "swim"}]})",
           TypeOf<Programme>(), &read, Dialect::Authored, Fill::Fresh, "show.json");
  ASSERT_EQ(read.rounds.size(), 2u);
  EXPECT_EQ(read.rounds[1].number, 4);
  EXPECT_TRUE(read.encores.empty());
  EXPECT_TRUE(log.Has("show.json:2:16: there is no Trick 'SwimTrick': its row is left out"));
  EXPECT_TRUE(log.Has("show.json:2:47: \"type\" is missing here, the kind of Trick: its row is left out"));

  // Without a row there is nothing to leave out.
  Round round{7, nullptr};
  EXPECT_THROW(ReadJson(R"({"number": 1, "trick": {"type": "SwimTrick"}})", round, Dialect::Engine), JsonError);
  EXPECT_EQ(round.number, 7);
}

// A reference kind of this test: texts name it by a number.
struct Seat {
  int number = 0;
  auto operator<=>(const Seat&) const = default;
};

}  // namespace

// A specialization can't stand in an unnamed namespace inside that of its template, so that one is
// closed here and opened again below. It also has to come before the first use that needs it.
template <>
struct ReferenceTraits<Seat> {
  static constexpr ReferenceInfo info{"seat"};
};

namespace {

struct Theatre {
  Seat best;
  int notAReference = 1;
  std::vector<Seat> row;
  std::map<std::string, std::vector<Seat>> groups;
  std::map<Seat, Coat> left;
  std::set<Seat> broken;
  std::optional<Seat> ofTheKing;
};
VES_FIELDS(Theatre, best, notAReference, row, groups, left, broken, ofTheKing)

struct SeatReader final : ReferenceReader {
  void Read(const Json& value, const Type& type, void* reference) override {
    EXPECT_EQ(type.reference->kind, "seat");
    static_cast<Seat*>(reference)->number = value.AsInt();
  }
};

TEST(Fields, ReferencesAreReadByTheCallerAndFoundEverywhere) {
  // `left` has the form of keys and values even in Document, as its keys are read as references;
  // `groups`, keyed by text, is an object.
  const Json text = Json::Parse(R"({"best": 1, "row": [2, 3], "groups": {"a": [4]}, "broken": [6, 7], "ofTheKing": 8,
                                    "left": {"keys": [5], "values": [{"buttons": 9}]}})");
  Theatre theatre;
  EXPECT_THROW(ReadJson(text, TypeOf<Theatre>(), &theatre, Dialect::Document), JsonError);
  SeatReader seats;
  ReadJson(text, TypeOf<Theatre>(), &theatre, Dialect::Document, Fill::Fresh, &seats);

  int sum = 0;
  // The walk also hands out map keys and set elements. Adding the same 10 to each keeps their
  // order, on which the lookups below rely. `notAReference` and the buttons are not in the sum of
  // 36.
  WalkReferences(TypeOf<Theatre>(), &theatre, [&](const Type&, void* reference) {
    int& number = static_cast<Seat*>(reference)->number;
    sum += number;
    number += 10;
  });
  EXPECT_EQ(sum, 1 + 2 + 3 + 4 + 5 + 6 + 7 + 8);
  EXPECT_EQ(theatre.groups["a"][0].number, 14);
  EXPECT_EQ(theatre.left.at(Seat{15}).buttons, 9);
  EXPECT_EQ(theatre.broken, (std::set<Seat>{{16}, {17}}));
  EXPECT_FALSE(MayHoldReferences(TypeOf<Coat>()));
}

TEST(Fields, ABaseClassComesFirstAndMembersAreFoundByName) {
  Show show;
  ReadJson(R"({"prize":2,"buttons":5})", show, Dialect::Document);
  EXPECT_EQ(show.buttons, 5);
  EXPECT_EQ(show.prize, 2);
  EXPECT_STREQ(TypeOf<Show>().Fields()[0].name, "buttons");
  EXPECT_EQ(FindField(TypeOf<Pet>(), "notStored"), nullptr);
  EXPECT_EQ(NameOf(Mood::Happy), "Happy");
  // A name that the enum doesn't have gives no value instead of an error.
  EXPECT_EQ(ValueOf<Mood>("Sad"), std::nullopt);
}

}  // namespace
}  // namespace Vesko
