#include "assetbuilder/AtlasPacker.h"

#include <algorithm>
#include <cmath>
#include <span>

namespace {

// The upper outline of what is placed already, left to right; each box goes where its top ends lowest.
struct Edge {
    int x, y, width;
};

int PlaceAll(std::vector<PackBox*>& order, int sheetWidth, int largest) {
    std::vector<Edge> skyline{{0, 0, sheetWidth}};
    int height = 0;
    for (PackBox* box : order) {
        int bestTop = largest + 1, bestIndex = -1, bestY = 0;
        for (size_t i = 0; i < skyline.size() && skyline[i].x + box->width <= sheetWidth; ++i) {
            int y = 0;
            for (size_t j = i; j < skyline.size() && skyline[j].x < skyline[i].x + box->width; ++j)
                y = std::max(y, skyline[j].y);
            if (y + box->height < bestTop) bestTop = y + box->height, bestIndex = static_cast<int>(i), bestY = y;
        }
        if (bestIndex < 0) return 0;
        box->x = skyline[bestIndex].x;
        box->y = bestY;
        height = std::max(height, bestTop);

        int right = box->x + box->width;
        size_t i = bestIndex;
        while (i < skyline.size() && skyline[i].x + skyline[i].width <= right) skyline.erase(skyline.begin() + i);
        if (i < skyline.size() && skyline[i].x < right) {
            skyline[i].width -= right - skyline[i].x;
            skyline[i].x = right;
        }
        skyline.insert(skyline.begin() + i, {box->x, bestTop, box->width});
    }
    return height;
}

// Size 0 when they do not fit.
PackSize PackSheet(std::span<PackBox> boxes, int largest, int step) {
    std::vector<PackBox*> order;
    double area = 0;
    int widest = step;
    for (PackBox& box : boxes) {
        box.width = (box.width + step - 1) / step * step;
        box.height = (box.height + step - 1) / step * step;
        area += double(box.width) * box.height;
        widest = std::max(widest, box.width);
        order.push_back(&box);
    }
    std::stable_sort(order.begin(), order.end(), [](const PackBox* a, const PackBox* b) {
        return a->height != b->height ? a->height > b->height : a->width > b->width;
    });

    // Try widths around the square root of the area and keep the smallest sheet, the squarer one when two are close.
    auto cost = [](PackSize size) {
        return double(size.width) * size.height + .02 * std::pow(size.width - size.height, 2);
    };
    PackSize best;
    for (int width = widest; width <= largest; width += std::max(step, width / 16 / step * step)) {
        if (double(width) * largest < area || width * 4.0 * width < area) continue;
        if (width > widest && double(width) * width > 4 * area) break;
        int height = PlaceAll(order, width, largest);
        if (height > 0 && (best.width == 0 || cost({width, height}) < cost(best))) best = {width, height};
    }
    if (best.width > 0) PlaceAll(order, best.width, largest);
    return best;
}

}

std::vector<PackSize> PackAtlas(std::vector<PackBox>& boxes, int largest, int step) {
    double area = 0;
    for (const PackBox& box : boxes) area += double(box.width) * box.height;

    for (size_t count = 1; count <= boxes.size(); ++count) {
        std::vector<PackSize> sheets;
        double done = 0;
        bool isOneEach = count == boxes.size();  // Equal shares of the area may still pair two that do not fit.
        for (size_t begin = 0; begin < boxes.size() && (sheets.empty() || sheets.back().width > 0);) {
            size_t end = begin;
            do
                done += double(boxes[end].width) * boxes[end].height,
                    boxes[end++].sheet = static_cast<int>(sheets.size());
            while (!isOneEach && end < boxes.size() && done < area * double(sheets.size() + 1) / double(count));
            sheets.push_back(PackSheet({&boxes[begin], end - begin}, largest, step));
            begin = end;
        }
        if (!sheets.empty() && sheets.back().width > 0) return sheets;
    }
    return {};
}
