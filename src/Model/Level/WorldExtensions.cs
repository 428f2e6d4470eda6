using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

public static class WorldExtensions
{
    /// <summary>Returns the colours and scenery of a world.</summary>
    public static PaperWorld Paper(this World world) => world switch
    {
        World.Swamp => PaperWorld.Swamp,
        World.Vulcan => PaperWorld.Volcano,
        World.Castle => PaperWorld.Castle,
        World.Ice => PaperWorld.Ice,
        World.Jungle => PaperWorld.Jungle,
        World.Training => PaperWorld.Training,
        _ => throw new UnsupportedValueException(world),
    };
}
