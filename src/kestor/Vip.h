#pragma once

namespace kestor
{

/// Copies what the player's VIP level allows into Common.
void selectVipEffect();

} // namespace kestor
