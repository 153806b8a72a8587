/*
 * Lays out pictures for a text in two passes, since the alignment needs the greatest height before
 * the first picture is placed. Pictures already in the batch stay there.
 */
#include "kit/Digits.h"

bool addDigits(QuadBatch* batch, std::string_view text,
               const std::function<Ref<Texture>(const std::string& character)>& picture, const DigitStyle& style,
               double x)
{
    std::vector<Ref<Texture>> pictures;
    double highest = 0;
    for (char character : text) {
        Ref<Texture> next = picture(std::string(1, character));
        if (!next) break;
        highest = std::max(highest, next->height());
        pictures.push_back(std::move(next));
    }
    for (const auto& next : pictures) {
        double room = highest - next->height();
        // With heights of 20 and 15 the lower picture moves down by 0, 5 or, centred, 2, a whole
        // pixel.
        batch->addPicture(next, x, style.align == Align::Left ? 0 : style.align == Align::Right ? room : int(room / 2));
        // A width of 20 with a share of 0.5 and a gap of 1 advances by 11.
        x += style.step ? style.step : next->width() * style.share + style.gap;
    }
    return pictures.size() == text.size();
}
