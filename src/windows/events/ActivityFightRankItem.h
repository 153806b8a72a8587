#pragma once

#include "kit/BaseListItemRender.h"

/// A range of ranks with its rewards.
class ActivityFightRankItem : public BaseListItemRender
{
public:
    ActivityFightRankItem();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _line = put(make<Image>(), 0, 58), _band = put(make<Image>(), 10);
    Ref<Label> _ranks = addLabel(10, 12, 150, {.size = 20, .color = 0xFFD887, .bold = true}); ///< without a picture
    Ref<Container> _goods = put(make<Container>(), 170);
};
