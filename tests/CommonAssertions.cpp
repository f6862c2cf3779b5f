// The templates that cmake/precompiled/tests.h keeps every other test source from compiling.
#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace testing {

template std::string PrintToString(const bool&);
template std::string PrintToString(const int&);
template std::string PrintToString(const unsigned&);
template std::string PrintToString(const long&);
template std::string PrintToString(const unsigned long&);
template std::string PrintToString(const float&);
template std::string PrintToString(const double&);
template std::string PrintToString(const char* const&);
template std::string PrintToString(const std::string&);
template std::string PrintToString(const std::vector<int>&);
template std::string PrintToString(const std::vector<std::string>&);

namespace internal {
template AssertionResult CmpHelperEQ(const char*, const char*, const int&, const int&);
template AssertionResult CmpHelperEQ(const char*, const char*, const unsigned long&, const unsigned&);
template AssertionResult CmpHelperEQ(const char*, const char*, const std::string&, const std::string&);
template AssertionResult CmpHelperOpFailure(const char*, const char*, const int&, const int&, const char*);
template AssertionResult CmpHelperOpFailure(const char*, const char*, const float&, const float&, const char*);
template AssertionResult CmpHelperOpFailure(const char*, const char*, const float&, const int&, const char*);
template AssertionResult CmpHelperOpFailure(const char*, const char*, const unsigned long&, const unsigned&,
                                            const char*);
template AssertionResult CmpHelperOpFailure(const char*, const char*, const unsigned long&, const unsigned long&,
                                            const char*);
template AssertionResult CmpHelperFloatingPointEQ(const char*, const char*, float, float);
}

}
