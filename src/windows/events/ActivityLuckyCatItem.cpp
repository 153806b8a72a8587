/*
 * Shows one win as wrapped markup text above a dividing line, with the winner's name and the sum
 * put into a template.
 */
#include "windows/events/ActivityLuckyCatItem.h"

#include "data/Format.h"
#include "data/Inter.h"

ActivityLuckyCatItem::ActivityLuckyCatItem()
{
    setWidth(190);
    setHeight(75);
    _text->setMarkup(true);
    _text->setWrap(true);
}

void ActivityLuckyCatItem::reDrawWithDataChanged()
{
    _line->setTexture(picture("res_line2"));
    // The name is escaped because the label parses markup, and a name with tags in it would change
    // the text.
    _text->setText(
        strReplace(Inter::Activies_LuckyCatItemTemplate, escapeMarkup(_data["Name"].toText()), _data["Money"]));
}
