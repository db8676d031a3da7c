#pragma once

class ThirdPersonMeleeDamager;

// Whoever strikes at a sleeper, a tree, a rock, a barrel or his own wall from too far away, or beside it, learns why
// nothing comes out of it. Those who run after an animal know.
void TellWhyInVain(ThirdPersonMeleeDamager& blow);
