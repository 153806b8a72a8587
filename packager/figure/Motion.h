#pragma once

#include "Figure.h"

// Where the bones of a figure are in a pose.
namespace figure
{

using Matrices = std::vector<cairo_matrix_t>;
Matrices pose(const Figure& figure, const Pose& pose);

/// Lets soft bones such as hair and capes swing behind the movement.
void swing(const Figure& figure, Action& action);

} // namespace figure
