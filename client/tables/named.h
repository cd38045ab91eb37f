#pragma once  // To name a scene, an event or a thing for which the code has rules of its own: Named::FlyingShoes

// What they are stands in the tables. Whatever two files speak of has its name here, for the game and its server.
namespace Named {

// ---- scenes
constexpr int RoleMaking = 809;

// ---- events
constexpr int BridgeForTwo = 2010908, ThreeFords = 2018301, WeddingFeast = 2019214;
constexpr int FirstLair = 2010817;   // in which a newcomer meets his first great beast, alone
constexpr int FirstArena = 2017001;  // of five fields
constexpr int FirstTaskDuel = 2010602, SecondTaskDuel = 2010603;  // they begin with their tasks

// ---- things
constexpr int Silver = 20280000, Experience = 20281006;  // as a picture with a text about it
constexpr int FlyingShoes = 20221004, JadeOfExperience = 20280020, BeastHam = 20281005, TornPage = 2181000;
constexpr int FieldFlower = 20310007, LotusBloom = 20310008, Roses = 20310009;
constexpr int WeddingClothes = 20180004, SmallBouquet = 20310012, GreatBouquet = 20310013;
constexpr int HeartLock = 20310004, BoxGift = 20283001, BabyBasket = 20310010, BabyMilk = 20310006;
constexpr int FirstPet = 20301001, FirstMount = 20401001;

constexpr int Powder = 2080;  // the Type of souls and runes that have no level, and only dissolve

constexpr int OnGuard = 8330046;  // a buff and its rule: he holds his guard up as long as his finger stays

}  // namespace Named
