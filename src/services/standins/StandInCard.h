#pragma once

struct StandInCard;

namespace Game
{
// Shows a stand-in for the screen of the store or of an advert network. An advert is a picture for a few seconds; a
// player who closes it early gets no reward.
void ShowStandInCard(StandInCard card);
} // namespace Game
