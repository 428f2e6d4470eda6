using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Tools.Duels;

/// <summary>Where a battle takes place.</summary>
/// <param name="Distance">Between the archers.</param>
/// <param name="Layout">The template of what hangs and flies between them.</param>
internal sealed record Ground(World World, float Distance, string Layout)
{
    private const string Boss = "Boss";
    private const float BossChance = 0.05f;

    /// <summary>That cross the sky at a time.</summary>
    public int Birds { get; init; }

    /// <summary>Draws one as the game does: for players of any strength who have opened all worlds, or of a player's first battles.</summary>
    public static Ground Draw()
    {
        var layouts = SettingsProvider.GetObstacleHierarchy();
        int forAll = layouts.EditedWorlds.Count, strength = Rnd.Random(0, forAll + 2);
        if (strength > forAll)
        {
            var first = layouts.TutorialWorldData[Rnd.Random(0, layouts.TutorialWorldData.Count)];
            return new(first.World, SettingsProvider.GetLevelSettings().GetTutorDist(), first.Obstadcles);
        }
        var player = OwnStartData.Build("duel") with { Maps = [.. Enum.GetValues<World>().Select(static world => (int)world)] };
        var drawn = LevelPick.ForOpponents(player, player, strength);
        return new(drawn.World, drawn.Distance, layouts.GetObstacleLayout(drawn)) { Birds = BirdsController.CountFor(strength) };
    }

    /// <summary>Now and then the lair of a boss, which nobody meets in the game's course.</summary>
    public static Ground DrawWithBosses()
    {
        if (!Rnd.Chance(BossChance)) return Draw();
        string layout = ObstacleTemplates.Layouts.Where(static name => name.StartsWith(Boss, StringComparison.Ordinal)).ToArray().GetRandomElement()!;
        return new(Enum.Parse<World>(layout[Boss.Length..]), LevelPick.PickDistance(), ObstaclesController.LayoutFolder + layout);
    }

    public override string ToString() => $"{World}, {Path.GetFileName(Layout)}, {Distance:0.00} apart";
}
