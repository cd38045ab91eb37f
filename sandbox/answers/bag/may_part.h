#pragma once
namespace sandbox {
class Item;
bool MayPart(Item& piece);  // true if others may have the piece, also companions: it has no gems, no rerolls and no set
}  // namespace sandbox
