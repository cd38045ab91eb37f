#pragma once
namespace sandbox {
class Item;
bool MayPart(Item& piece);  // true if others may have the piece, also allies: it has no gems, no rerolls and no set
}  // namespace sandbox
