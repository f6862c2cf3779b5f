#pragma once
// Tables and saves keep many an enum as a plain number, since the enum belongs to a storey above them. The inspector
// shows these numbers by name, too.
#include "platform/data/FieldList.h"

namespace Game {

// Returns the type of a field, with the names of its enum if it stands for one.
const Platform::FieldType& TypeWithNames(const Platform::FieldInfo& field);

}
