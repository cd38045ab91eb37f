#pragma once
namespace sandbox {
class Item;
bool MayPart(Item& piece);  // others may have it, allies too: it has no gem, no washing and no set
}  // namespace sandbox
