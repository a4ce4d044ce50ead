#pragma once
#include <array>

namespace zarn {

struct LevelSegmentData;

// What is special in a piece of an endless level. Whoever has one made names what may occur in it.
namespace LevelSegmentTags {

inline constexpr const char* Tnt = "tnt";
inline constexpr const char* HorizontalBlast = "horizontalblast";
inline constexpr const char* VerticalBlast = "verticalblast";
inline constexpr const char* TurnBonusBubble = "turnbonus";
inline constexpr const char* FloatingCollectible = "floatingcollectible";
inline constexpr const char* BonusSpawner = "bonusspawner";
// The usual choice; kegs that blast up and down are not in it.
inline constexpr std::array All{Tnt, HorizontalBlast, TurnBonusBubble, FloatingCollectible, BonusSpawner};

// Replaces the tags by those of the tiles that occur in the piece.
void AutoTagSegmentData(LevelSegmentData& segment);

}

}
