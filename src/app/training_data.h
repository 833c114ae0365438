// A save point of the tutorial: where it resumes, and whether it is finished.
#pragma once

#include "engine/core/reflection/fields.h"

struct TrainingData
{
    static void Describe(auto& type)
    {
        type.Field("ModuleName", &TrainingData::ModuleName);
        type.Field("Step", &TrainingData::Step);
        type.Field("Finished", &TrainingData::Finished);
    }

    std::string ModuleName;
    int Step = 0;
    bool Finished = false;
};
