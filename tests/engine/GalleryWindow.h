/*
 * Fills a window with sample content for its controls and writes down which buttons were used.
 * initialize() builds two lists of the same gems, and GemRow draws the entries of both, with or
 * without a name. Presses and tab choices go into a string owned by the creator of the window,
 * which must outlive it.
 */
#pragma once

#include "childclass/GalleryClass.h"
#include "data/Format.h"
#include "kit/BaseListItemRender.h"
#include "kit/Visual.h"
#include "stage/MainRender.h"

struct GemRow : BaseListItemRender {
    void reDrawWithDataChanged() override
    {
        // A row is redrawn whenever its data changes, so the old icon and name must go first or
        // they would pile up.
        removeAll(true);
        auto icon = make<MyImage>(Common::gpuStage->mainRender->selectIconByName(_data["Pic"].toText()));
        icon->setWidth(48);
        icon->setHeight(48);
        add(icon);
        // The paged list passes records with a picture only.
        if (!_data.has("Name")) return;
        auto name = make<Label>(_data["Name"].toText(), TextFormat{.size = 18});
        name->move(60, 14);
        add(name);
    }
};

/// A window with one control of each type.
struct GalleryWindow : GalleryClass {
    static constexpr const char* kText =
        "青石街的村长托你去竹林寻找失踪的采药人,路上小心山贼与<font color='#FF8060'>竹灵</font>。";
    explicit GalleryWindow(std::string& log) : log(log) {}
    void press(int arg) override { log += "press" + std::to_string(arg) + " "; }
    void choose(int arg) override
    {
        log += "choose" + std::to_string(arg) + (tabBt(arg)->isSelected() ? "+ " : "- ");
        // Tabs 1 and 2 exclude each other: 3 - 1 is 2 and 3 - 2 is 1.
        tabBt(3 - arg)->setSelected(false);
    }
    void initialize() override
    {
        _titleLab->setText("控件与<font color='#FFFFFF'>文字</font>");
        setComValue(Value::record({{"Title", ""}, {"Text", kText}}));
        _inputTxt->setPrompt("请输入名字", {.color = 0x8090B0});
        Value gems = Value::list(), pictures = Value::list();
        for (const char* kind : {"atk", "def", "hp", "mp", "crit"})
            for (int rank = 1; rank <= 4; ++rank) {
                // Five kinds in four ranks make 20 entries, from "gem_atk_1" to "gem_crit_4".
                std::string pic = strReplace("gem_{0}_{1}", kind, rank);
                gems.push(Value::record({{"Pic", pic}, {"Name", strReplace("{0}级宝石", rank)}}));
                pictures.push(Value::record({{"Pic", pic}}));
            }
        _list->setLayout(ListLayout::vertical(4, 4));
        _list->setRow<GemRow>();
        _list->setItems(gems);
        ListLayout tiles = ListLayout::tiledRows(8, 8, 4);
        tiles.paging = ListLayout::Across;
        _pages->setLayout(tiles);
        _pages->setItemRendererType<GemRow>();
        _pages->list()->setItems(pictures);
        // Index 4 needs at least five pictures under "spark".
        _scroll->addContent(make<MyImage>(selectResArrByName("spark")[4]));
        changeImgNumByRes(2048, _digits, "num", this);
    }
    std::string& log;
};
