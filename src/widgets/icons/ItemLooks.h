#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Color.h"

namespace plorx {

class Row;

// How quality, element and kind show on icons and in names, the same on every screen.

// By quality or element; place 0 is empty. Ask through pictureOf().
inline constexpr std::array<std::string_view, 7> ItemColorMappingTable{
    "",
    "img_jinguaiwutouxiangkuang.png",
    "img_lvguaiwutouxiangkuang.png",
    "img_languaiwutouxiankuang.png",
    "img_ziguaiwutouxiangkuang.png",
    "img_chenguaiwutouxiangkuang.png",
    "ty_hongtouxiangkuang.png",  // red has one frame for items and cards
};
inline constexpr std::array<std::string_view, 6> ElementSprieteTable{
    "",
    "img_shuxing_1.png",
    "img_shuxing_2.png",
    "img_shuxing_3.png",
    "img_shuxing_4.png",
    "img_shuxing_5.png",
};
// Frames of heads: monsters share those of items, cards have their own.
inline constexpr std::array<std::string_view, 8> CardFrameTable{
    "",
    "ty_jintouxiangkuang.png",
    "ty_lvtouxiangkuang.png",
    "ty_lantouxiangkuang.png",
    "ty_zitouxiangkuang.png",
    "ty_chengtouxiangkuang.png",
    "ty_hongtouxiangkuang.png",
    "ty_jintouxiangkuang.png",
};

// Of a card or monster, and of the rank that a card has reached, from 1; "" for any other rank.
std::string headPicture(int unitId);
std::string rankFrame(int rank);

// "" for what the table lacks.
template <size_t N>
constexpr std::string_view pictureOf(const std::array<std::string_view, N>& table, int place) {
  return place > 0 && place < static_cast<int>(N) ? table[static_cast<size_t>(place)] : "";
}

// Of the name of an item or card; white for an unknown quality.
Color qualityColor(int quality);
// The word for a quality or a card's frame, 1 (white) to 6 (red); the nearest for any other.
std::string colorName(int quality);

inline constexpr std::string_view kHeadFolder = "ui/icon/headIcon/";
inline constexpr std::string_view kItemFolder = "ui/icon/itemIcon/";
inline constexpr std::string_view kSkillFolder = "ui/icon/skillIcon/";
std::string pathIn(std::string_view folder, std::string_view picture);

// By ITEM_TYPE_*: whether an item is a part of something, and the file of its picture.
bool isFragment(int category);
std::string itemPicture(const Row& item);
// "" for a quality that has none.
std::string itemFrame(int quality, bool fragment = false);
inline constexpr std::string_view kFragmentGround = "ui/icon/headIcon/ty_suipianheidi.png";

// What a price is paid in, by ITEM_TYPE_*; silver for an unknown one.
std::string currencyPicture(int priceType);

bool isEquipment(int category);
// Where it is worn; "" for what is no equipment.
std::string slotName(int category);
// What a piece of equipment adds to its wearer, from the table: attack, defence, hit points. Only
// what is above 0.
struct EquipStat {
  std::string name, value;
};
std::vector<EquipStat> equipStats(int itemId);

}  // namespace plorx
