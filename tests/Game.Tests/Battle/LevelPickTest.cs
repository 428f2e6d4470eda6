using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;

namespace Kelthorn.Tests.Battle;

public sealed class LevelPickTest
{
    /// <summary>
    /// The first arena is in the swamp and the second in the castle. Both players must have unlocked a world to play there.
    /// </summary>
    [TestCase(2, World.Swamp, World.Castle, ExpectedResult = World.Castle)]
    [TestCase(1, World.Swamp, World.Castle, ExpectedResult = World.Swamp)]
    [TestCase(2, World.Swamp, ExpectedResult = World.Swamp, Description = "The castle isn't available to both players")]
    [TestCase(-1, World.Ice, ExpectedResult = World.Ice, Description = "Battles between friends have no arena")]
    public World ADuelTakesPlaceInTheArenasWorldIfPossible(int arena, params World[] commonWorlds)
    {
        using var stage = new HeadlessStage();
        var player = OwnStartData.Build("duel") with { ArenaLevel = arena, Maps = [.. commonWorlds.Select(static world => (int)world)] };
        var opponent = player with { Maps = [.. player.Maps, (int)World.Jungle] };
        World[] chosenWorlds = [.. Enumerable.Range(0, 20).Select(_ => LevelPick.ForOpponents(player, opponent, strengthRange: 0).World).Distinct()];
        return chosenWorlds.Single();
    }
}
