#pragma once

struct StandInCard;

namespace Game
{
// Shows the player what a stand-in of the store or of an advert network would have on the screen. An advert is a
// picture for a few seconds; who closes it early gets no reward.
void ShowStandInCard(StandInCard card);
} // namespace Game
