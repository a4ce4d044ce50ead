/*
 * Takes numbers apart into decimal digits, fits them to a length and joins them again.
 */
#include "foundation/MathUtils.h"
#include <algorithm>
#include <cstdint>

namespace zarn::MathUtils {

std::vector<int> SplitIntoDigits(int number)
{
    std::vector<int> digits;
    // Yields the lowest digit first, hence the reversal.
    for (; number > 0; number /= 10)
        digits.push_back(number % 10);
    std::reverse(digits.begin(), digits.end());
    return digits;
}

std::vector<int> ExpandDigitsArray(const std::vector<int>& digits, int length)
{
    std::vector<int> expanded(static_cast<std::size_t>(length));
    const std::size_t kept = std::min(expanded.size(), digits.size());
    // Aligned at the end: 1, 2, 3 becomes 0, 0, 1, 2, 3 for length 5, and 2, 3 for length 2.
    std::copy(digits.end() - kept, digits.end(), expanded.end() - kept);
    return expanded;
}

int JoinDigitsIntoNumber(const std::vector<int>& digits)
{
    std::uint32_t number = 0;
    for (const int digit : digits)
        number = number * 10 + static_cast<std::uint32_t>(digit);
    return static_cast<int>(number);
}

}
