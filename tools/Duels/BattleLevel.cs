using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Tools.Duels;

/// <summary>The level used for a simulated battle: its world, its obstacles and the distance between the archers.</summary>
/// <param name="World">World where the battle takes place.</param>
/// <param name="Distance">Distance between the archers, in world units.</param>
/// <param name="Layout">Path of the obstacle layout template.</param>
internal sealed record BattleLevel(World World, float Distance, string Layout)
{
    /// <summary>Prefix of boss layout names, followed by the name of a world, as in "BossIce".</summary>
    private const string BossPrefix = "Boss";

    /// <summary>Probability that <see cref="PickRandomOrBoss"/> returns a boss level.</summary>
    private const float BossChance = 0.05f;

    /// <summary>Maximum number of birds in the air at the same time.</summary>
    public int MaxBirds { get; init; }

    /// <summary>
    /// Picks a random level in the same way as the game: either for players of random strength who have unlocked all worlds, or for one of
    /// a player's first battles.
    /// </summary>
    public static BattleLevel PickRandom()
    {
        var layouts = SettingsProvider.GetObstacleHierarchy();
        int rangeCount = layouts.EditedWorlds.Count;
        int strengthRange = Rnd.Random(0, rangeCount + 2);
        if (strengthRange > rangeCount)
        {
            var first = layouts.TutorialWorldData[Rnd.Random(0, layouts.TutorialWorldData.Count)];
            return new(first.World, SettingsProvider.GetLevelSettings().GetTutorDist(), first.Obstadcles);
        }

        var player = OwnStartData.Build("duel") with { Maps = [.. Enum.GetValues<World>().Select(static world => (int)world)] };
        var drawn = LevelPick.ForOpponents(player, player, strengthRange);
        return new(drawn.World, drawn.Distance, layouts.GetObstacleLayout(drawn)) { MaxBirds = BirdsController.GetMaxBirds(strengthRange) };
    }

    /// <summary>
    /// Picks a random level like <see cref="PickRandom"/>, but occasionally returns a boss level. The game itself never uses boss levels
    /// for duels.
    /// </summary>
    public static BattleLevel PickRandomOrBoss()
    {
        if (!Rnd.Chance(BossChance)) return PickRandom();
        var layouts = ObstacleTemplates.Layouts.Where(static name => name.StartsWith(BossPrefix, StringComparison.Ordinal));
        string layout = layouts.ToArray().GetRandomElement()!;
        return new(Enum.Parse<World>(layout[BossPrefix.Length..]), LevelPick.PickDistance(), ObstaclesController.LayoutFolder + layout);
    }

    public override string ToString() => $"{World}, {Path.GetFileName(Layout)}, {Distance:0.00} apart";
}
