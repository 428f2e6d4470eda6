using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Tools.Duels;

/// <summary>Level of a simulated battle: its world, its obstacles and the distance between the archers.</summary>
/// <param name="World">World in which the battle takes place.</param>
/// <param name="Distance">Distance between the archers, in world units.</param>
/// <param name="Layout">Path of the template that contains the obstacles.</param>
internal sealed record Ground(World World, float Distance, string Layout)
{
    /// <summary>Prefix of all boss layouts. It is followed by the name of a world.</summary>
    private const string Boss = "Boss";

    /// <summary>Probability that <see cref="DrawWithBosses"/> returns a boss level.</summary>
    private const float BossChance = 0.05f;

    /// <summary>Maximum number of birds in the air at the same time.</summary>
    public int Birds { get; init; }

    /// <summary>
    /// Chooses a random level as the game does, either for players of random strength who have unlocked all worlds, or for one of a
    /// player's first battles.
    /// </summary>
    public static Ground Draw()
    {
        var layouts = SettingsProvider.GetObstacleHierarchy();
        int forAll = layouts.EditedWorlds.Count;
        int strength = Rnd.Random(0, forAll + 2);
        if (strength > forAll)
        {
            var first = layouts.TutorialWorldData[Rnd.Random(0, layouts.TutorialWorldData.Count)];
            return new(first.World, SettingsProvider.GetLevelSettings().GetTutorDist(), first.Obstadcles);
        }

        var player = OwnStartData.Build("duel") with { Maps = [.. Enum.GetValues<World>().Select(static world => (int)world)] };
        var drawn = LevelPick.ForOpponents(player, player, strength);
        return new(drawn.World, drawn.Distance, layouts.GetObstacleLayout(drawn)) { Birds = BirdsController.CountFor(strength) };
    }

    /// <summary>
    /// Chooses a random level like <see cref="Draw"/>, but sometimes returns a boss level. In the game itself, players never meet bosses.
    /// </summary>
    public static Ground DrawWithBosses()
    {
        if (!Rnd.Chance(BossChance)) return Draw();
        var layouts = ObstacleTemplates.Layouts.Where(static name => name.StartsWith(Boss, StringComparison.Ordinal));
        string layout = layouts.ToArray().GetRandomElement()!;
        return new(Enum.Parse<World>(layout[Boss.Length..]), LevelPick.PickDistance(), ObstaclesController.LayoutFolder + layout);
    }

    public override string ToString() => $"{World}, {Path.GetFileName(Layout)}, {Distance:0.00} apart";
}
