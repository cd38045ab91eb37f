#pragma once

// What the screens of the first purchase show.
constexpr const char* FirstWeapon = "weapon_sword_crane";
constexpr int FirstAlly = 20302002;
