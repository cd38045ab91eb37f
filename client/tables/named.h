#pragma once  // To name a scene, event or item that the code treats specially: Named::FlyingShoes

// The tables describe them. IDs that more than one file needs have their names here, for the client and its server.
namespace Named {

// ---- scenes
constexpr int RoleMaking = 809;

// ---- events
constexpr int BridgeForTwo = 2010908, ThreeFords = 2018301, WeddingFeast = 2019214;
constexpr int FirstLair = 2010817;   // the fight in which a new player meets the first boss, alone
constexpr int FirstArena = 2017001;  // the first of five arenas
constexpr int FirstTaskDuel = 2010602, SecondTaskDuel = 2010603;  // these begin with their quests

// ---- items
constexpr int Silver = 20280000, Experience = 20281006;  // these only show a currency, as a picture with a text
constexpr int FlyingShoes = 20221004, JadeOfExperience = 20280020, BeastHam = 20281005, TornPage = 2181000;
constexpr int FieldFlower = 20310007, LotusBloom = 20310008, Roses = 20310009;
constexpr int WeddingClothes = 20180004, SmallBouquet = 20310012, GreatBouquet = 20310013;
constexpr int HeartLock = 20310004, BoxGift = 20283001, BabyBasket = 20310010, BabyMilk = 20310006;
constexpr int FirstPet = 20301001, FirstMount = 20401001;

constexpr int Powder = 2080;  // the Type of souls and runes without a level; they can only be dissolved

constexpr int OnGuard = 8330046;  // a buff and its rule: the player blocks for as long as the button is held

}  // namespace Named
