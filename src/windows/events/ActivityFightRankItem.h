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
    Ref<Container> _goods = put(make<Container>(), 170);
};
