// Follows standard.h in the precompiled header of the tests.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

// Nearly every test needs these. tests/CommonAssertions.cpp compiles them once.
namespace testing {

extern template std::string PrintToString(const bool&);
extern template std::string PrintToString(const int&);
extern template std::string PrintToString(const unsigned&);
extern template std::string PrintToString(const long&);
extern template std::string PrintToString(const unsigned long&);
extern template std::string PrintToString(const float&);
extern template std::string PrintToString(const double&);
extern template std::string PrintToString(const char* const&);
extern template std::string PrintToString(const std::string&);
extern template std::string PrintToString(const std::vector<int>&);
extern template std::string PrintToString(const std::vector<std::string>&);

namespace internal {
extern template AssertionResult CmpHelperEQ(const char*, const char*, const int&, const int&);
extern template AssertionResult CmpHelperEQ(const char*, const char*, const unsigned long&, const unsigned&);
extern template AssertionResult CmpHelperEQ(const char*, const char*, const std::string&, const std::string&);
extern template AssertionResult CmpHelperOpFailure(const char*, const char*, const int&, const int&, const char*);
extern template AssertionResult CmpHelperOpFailure(const char*, const char*, const float&, const float&, const char*);
extern template AssertionResult CmpHelperOpFailure(const char*, const char*, const float&, const int&, const char*);
extern template AssertionResult CmpHelperOpFailure(const char*, const char*, const unsigned long&, const unsigned&,
                                                   const char*);
extern template AssertionResult CmpHelperOpFailure(const char*, const char*, const unsigned long&, const unsigned long&,
                                                   const char*);
extern template AssertionResult CmpHelperFloatingPointEQ(const char*, const char*, float, float);
}

}
