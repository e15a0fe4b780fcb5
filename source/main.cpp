#include "engine/World.h"

int main()
{
    engine::world.Close();
}
