#pragma once
#include <cstddef>
#include <cstdint>
#include <vector>

namespace Platform {

// Gives an empty vector that many bytes of zeros. It asks for huge pages before the memory is touched: page faults
// otherwise cost a large picture more than unpacking it.
void FillWithZeros(std::vector<uint8_t>& bytes, size_t size);

}
