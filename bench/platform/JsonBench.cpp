#include <benchmark/benchmark.h>

#include "platform/core/Format.h"
#include "platform/data/Field.h"
#include "platform/data/Json.h"
#include "platform/data/OrderedMap.h"

using namespace Platform;

namespace {

struct Cell {
    Field<int> id{"id"};
    Field<int> state{"state"};
    Field<int64_t> openTime{"openTime"};
    Field<int> storeMax{"storeMax"};
    Field<std::vector<int>> drops{"drops"};
    Field<bool> isLocked{"isLocked"};
    Field<std::string> source{"source"};
};
struct Board {
    Field<std::vector<std::shared_ptr<Cell>>> items{"items"};
    Field<OrderedMap<std::string, std::shared_ptr<Cell>>> byKey{"byKey"};
    Field<float> share{"share"};
};
struct Save {
    Field<OrderedMap<int, std::shared_ptr<Board>>> boards{"boards"};
};

// About 2 MB, like the save of somebody who has played for a year.
Save LongSave() {
    Save save;
    for (int b = 0; b < 110; ++b) {
        auto& board = save.boards[b] = std::make_shared<Board>();
        for (int i = 0; i < 180; ++i) {
            auto cell = std::make_shared<Cell>();
            cell->id = 1010100 + i;
            cell->openTime = 1750000000000 + i;
            cell->drops = {1, 2, i};
            cell->source = "order";
            if (i % 2)
                board->items.push_back(cell);
            else
                board->byKey[Format("cell_{0}", i)] = cell;
        }
    }
    return save;
}

// 71 columns, most of them numbers, as the widest table has them.
struct WideRow {
    Field<int> id{"id"};
    Field<std::string> name{"name"};
    Field<int> c0{"column0"}, c1{"column1"}, c2{"column2"}, c3{"column3"}, c4{"column4"}, c5{"column5"}, c6{"column6"},
        c7{"column7"}, c8{"column8"}, c9{"column9"}, d0{"weight0"}, d1{"weight1"}, d2{"weight2"}, d3{"weight3"},
        d4{"weight4"}, d5{"weight5"}, d6{"weight6"}, d7{"weight7"}, d8{"weight8"}, d9{"weight9"};
    Field<std::vector<int>> l0{"outputItems"}, l1{"outputCounts"}, l2{"outputWeights"};
    Field<float> price{"price"};
};

void WriteSave(benchmark::State& state) {
    Save save = LongSave();
    std::string text;
    for (auto _ : state) {
        text.clear();
        AppendJson(text, save, {.omitNull = true});
    }
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * text.size()));
    state.counters["MB"] = static_cast<double>(text.size()) / 1e6;
}
BENCHMARK(WriteSave)->Unit(benchmark::kMillisecond);

void ReadSave(benchmark::State& state) {
    std::string text = WriteJson(LongSave());
    for (auto _ : state) {
        Save save;
        if (!ReadJson(text, save, {.append = true})) state.SkipWithError("unreadable");
    }
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * text.size()));
}
BENCHMARK(ReadSave)->Unit(benchmark::kMillisecond);

void ReadTable(benchmark::State& state) {
    std::vector<WideRow> rows(9500);
    for (WideRow& row : rows) {
        row.id = 1010101;
        row.name = "Apple basket";
        row.c3 = row.d4 = 12345;
        row.l0 = row.l1 = {1010102, 1010103, 1010104};
        row.price = 4.99f;
    }
    std::string text = WriteJson(rows);
    for (auto _ : state) {
        std::vector<WideRow> read;
        if (!ReadJson(text, read)) state.SkipWithError("unreadable");
    }
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * text.size()));
    state.counters["MB"] = static_cast<double>(text.size()) / 1e6;
}
BENCHMARK(ReadTable)->Unit(benchmark::kMillisecond);

}
