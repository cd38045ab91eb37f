#include "base/variant.h"

#include <gtest/gtest.h>

#include "base/enum_names.h"
#include "base/log.h"
#include "base/text.h"

ENUM(Fruit, APPLE = 1, PEAR);
using enum VariantType;

static_assert(sizeof(Variant) <= 24);

struct Conversion {
  Variant value;
  VariantType type;
  bool asBool;
  int64_t asInt64;
  int asInt, asInt8, asUInt8;
  double asDouble;
  std::string string, text;  // GetString converts nothing, ToString everything
};

TEST(Values, ConvertToEveryKind) {
  MivoPoint point{.x = 1.5f, .z = 2};
  const Conversion cases[] = {
      {{}, NONE, false, 0, 0, 0, 0, 0, "", ""},
      {true, BOOL, true, 1, 1, 1, 1, 1, "", "1"},
      {300, INT32, true, 300, 300, 44, 44, 300, "", "300"},
      {int8_t(-1), INT8, true, -1, -1, -1, 255, -1, "", "-1"},
      {uint8_t(200), UINT8, true, 200, 200, -56, 200, 200, "", "200"},
      {~0ull, UINT64, true, -1, -1, -1, 255, -1, "", "-1"},
      {5'000'000'000, INT64, true, 5'000'000'000, 705032704, 0, 0, 5e9, "", "5000000000"},
      {-2.7, DOUBLE, true, -2, -2, -2, 254, -2.7, "", "-2.7"},
      {0.1f, FLOAT, true, 0, 0, 0, 0, 0.1f, "", "0.100000001490116"},
      {1e20, DOUBLE, true, INT64_MAX - 1023, -1024, 0, 0, 1e20, "", "1E+20"},
      {" 42 ", STRING, false, 42, 42, 42, 42, 42, " 42 ", " 42 "},
      {"1", STRING, true, 1, 1, 1, 1, 1, "1", "1"},
      {"TRUE", STRING, true, 0, 0, 0, 0, 0, "TRUE", "TRUE"},
      {"12.5", STRING, false, 0, 0, 0, 0, 12.5, "12.5", "12.5"},
      {"+-3", STRING, false, 0, 0, 0, 0, 0, "+-3", "+-3"},
      {"1,234.5e1", STRING, false, 0, 0, 0, 0, 12345, "1,234.5e1", "1,234.5e1"},
      {"5000000000", STRING, false, 0, 0, 0, 0, 5e9, "5000000000", "5000000000"},
      {point, POINT, false, 0, 0, 0, 0, 0, "", "x:1.5 z:2"},
      {New<Box<Fruit>>(Fruit::PEAR), OBJECT, false, 0, 0, 0, 0, 0, "", "PEAR"},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.text);
    EXPECT_EQ(c.value.type(), c.type);
    EXPECT_EQ(c.value.GetBool(), c.asBool);
    EXPECT_EQ(c.value.GetInt64(), c.asInt64);
    EXPECT_EQ(c.value.GetInt(), c.asInt);
    EXPECT_EQ(c.value.GetInt8(), c.asInt8);
    EXPECT_EQ(c.value.GetUInt8(), c.asUInt8);
    EXPECT_EQ(c.value.GetDouble(), c.asDouble);
    EXPECT_EQ(c.value.GetString(), c.string);
    EXPECT_EQ(c.value.ToString(), c.text);
  }
  EXPECT_EQ(Variant(1e19).GetUInt64(), 10'000'000'000'000'000'000u);
  EXPECT_EQ(Variant("-1").GetUInt64(), ~0ull);
}

TEST(Values, AreEqualByTheRuleThatDecidesWhatCountsAsAChange) {
  Ref<Object> thing = New<Box<Fruit>>(Fruit::PEAR), same = New<Box<Fruit>>(Fruit::PEAR);
  struct {
    Variant a, b;
    bool equal;
  } cases[] = {
      {Variant::None, Variant::None, false},
      {int16_t(7), 7u, true},
      {~0ull, int64_t(-1), true},
      {true, 1, false},
      {1.5f, 1.5, true},
      {5, 5.0, false},
      {"5", 5, false},
      {"", "", true},
      {"a", std::string("a"), true},
      {thing, thing, true},
      {thing, same, false},
      {Ref<Object>(), Ref<Object>(), true},
      {MivoPoint{}, MivoPoint{}, true},
      {MivoPoint{.x = 0}, MivoPoint{}, false},
  };
  for (auto& c : cases) EXPECT_EQ(c.a == c.b, c.equal) << c.a.ToString() << " " << c.b.ToString();
}

TEST(Values, ShareWhatTheyHoldAndLetItGo) {
  struct Counted : Object {
    explicit Counted(int& n) : count(n) { ++count; }
    ~Counted() { --count; }
    int& count;
  };
  int alive = 0;
  {
    Variant value = New<Counted>(alive), copy = value;
    value = "a text that is too long to stand in the value itself";
    Variant text = value, moved = std::move(value);
    EXPECT_EQ(&text.GetString(), &moved.GetString());
    EXPECT_EQ(alive, 1);
    copy = copy;
    EXPECT_TRUE(copy.GetObject<Counted>());
    EXPECT_FALSE(copy.GetObject<Box<int>>());
  }
  EXPECT_EQ(alive, 0);
}

TEST(Values, UnboxNumbersTextsAndPointsOnly) {
  EXPECT_EQ(Variant(New<Box<int8_t>>(-1)).type(), INT8);
  EXPECT_EQ(Variant(Ref<Object>(New<Box<std::string>>("a"))).GetString(), "a");
  EXPECT_EQ(Variant(Ref<Object>(New<Box<MivoPoint>>(MivoPoint{.o = 1}))).GetPoint().o, 1);
  Variant ids = New<Box<std::vector<int>>>(std::vector{1, 2});
  EXPECT_EQ(ids.GetObject<Box<std::vector<int>>>()->value.size(), 2u);
}

TEST(ArgumentLists, ReadBackInOrderAndNeverFail) {
  PooledList args{7, "a", 1.5f};
  args->AddNull();
  EXPECT_EQ(args->GetVarType(2), DOUBLE);
  EXPECT_EQ(args->ReadNextInt32(), 7);
  EXPECT_EQ(args->ReadNextString(), "a");
  EXPECT_EQ(args->ReadNextFloat(), 1.5f);
  EXPECT_FALSE(args->IsEnd());
  EXPECT_EQ(args->ReadNextNull(), nullptr);
  EXPECT_EQ(args->ReadNextInt32(), 0);
  EXPECT_EQ(args->Position, 5);
  EXPECT_EQ(args->GetInt(-1), 0);
  EXPECT_EQ(args->GetString(0), "");
  EXPECT_FALSE(args->Contains(Variant::None));
  EXPECT_TRUE(args->Contains(int64_t(7)));
  args->AddVarlist(args);
  EXPECT_EQ(args->Count(), 8);
  EXPECT_THROW(args->Insert(9, 1), std::out_of_range);
  EXPECT_THROW(args->Remove(7, 2), std::out_of_range);
  args->Insert(0, "first");
  args->Remove(1, 7);
  EXPECT_EQ(args->GetString(0) + args->GetValueToString(1), "first");
}

TEST(ArgumentLists, ComeBackEmptyFromThePool) {
  QuickVarList::EmptyPool();
  Ref<QuickVarList> list = QuickVarList::Get();
  list->AddInt(1);
  list->Position = 5;
  list->Dispose();
  EXPECT_EQ(QuickVarList::PoolCount(), 1);
  ResetLogCounts();
  list->Dispose();  // the list is already disposed; two owners would share it
  EXPECT_EQ(CountedLogs().errors, 1);
  EXPECT_EQ(QuickVarList::Get(), list);
  EXPECT_EQ(list->Count() + list->Position, 0);

  for (int i = 0; i < 20'001; ++i) New<QuickVarList>()->Dispose();
  EXPECT_EQ(QuickVarList::PoolCount(), 10'000);
  EXPECT_EQ(CountedLogs().errors, 2);  // the message "full" is logged once in 10,001 times
  QuickVarList::EmptyPool();
}

TEST(Points, TravelAsSignAndTenths) {
  EXPECT_EQ(TypeConvert::FLOAT_TO_WORD(0), 0x8000);
  EXPECT_EQ(TypeConvert::FLOAT_TO_WORD(-1.5f), 0x800F);
  EXPECT_EQ(TypeConvert::FLOAT_TO_BYTE(1.25f), 12);
  EXPECT_EQ(TypeConvert::WORD_TO_FLOAT(0xFFFF), -3276.7f);
  for (auto [seconds, expected] : {std::pair(0.05f, 100), {0.25f, 200}, {1.2345f, 1200}, {-5.0f, 100}})
    EXPECT_EQ(TypeConvert::getServerTimeFormSecond(seconds), expected);
  EXPECT_EQ(TypeConvert::IdentToString((1LL << 32) + 2), "[2-1]");
  EXPECT_EQ((MivoPoint{.x = 1, .y = 2, .z = 3, .o = -0.5f}).ToString(), "x:1 y:2 z:3 o:-0.5");
}

TEST(Formats, FillItemsWithValues) {
  struct {
    std::string format, text;
  } cases[] = {
      {"{0}/{1}", "7/max"},
      {"{{{0}}}", "{7}"},
      {"[{0,3}|{1,-5}]", "[  7|max  ]"},
      {"{0:D3} {3:D2}", "007 -04"},
      {"{2:F1} {2:F0}", "1234.6 1235"},
      {"{2:N2}", "1,234.57"},
      {"{4:P0}", "25%"},
      {"{1:D2}", "max"},
      {"{0:x}", "7"},
      {"a {0", "a {0"},
      {"}a", "}a"},
      {"{x}{0}", "{x}{0}"},
      {"{9}!", "!"},
      {"", ""},
      {"{5}%", "33.33%"},
  };
  for (auto& c : cases) EXPECT_EQ(Format(c.format, {7, "max", 1234.567, -4, 0.25, 33.33f}), c.text);
}
