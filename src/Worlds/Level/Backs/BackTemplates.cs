using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Registers the battle background templates, one for each world.</summary>
public static class BackTemplates
{
    public static void Register()
    {
        foreach (var world in Enum.GetValues<World>()) Templates.Register(LevelTemplates.GetBackgroundTemplate(world, "1"), parent => Build(world, parent));
    }

    private static SceneObject Build(World world, Transform? parent)
    {
        var back = new SceneObject($"Layers_{world}_1", parent);

        BackController controller = world switch
        {
            World.Swamp => new SwampBack(),
            World.Vulcan => new VulcanBack(),
            World.Castle => new CastleBack(),
            World.Ice => new IceBack(),
            World.Jungle => new JungleBack(),
            World.Training => new TrainingBack(),
            _ => throw new UnsupportedValueException(world),
        };
        back.Add(controller);

        SceneryLayer.AddAll(controller);
        back.Add(new WeatherView(controller));
        BrambleView.Add(controller);
        return back;
    }
}
