using Kelthorn.Battle;

namespace Kelthorn.Progression;

/// <summary>
/// Places to play have numbers: the arenas from 1 on, two players at one machine -1. Training is 0 on the arena page, but -2 as the place of a battle.
/// </summary>
public static class ArenaNumbers
{
    public const int TrainingBattle = -2;

    /// <param name="arena">As on the arena page.</param>
    public static int ToBattle(int arena) => arena == GlobalValues.TrainingArenaId ? TrainingBattle : arena;

    /// <summary>Where the place of a battle stands in the row of the arena page.</summary>
    public static int ToSlot(int battleArena) => battleArena switch
    {
        TrainingBattle => 0,
        GlobalValues.FriendOfflineArenaId => 1,
        _ => GlobalValues.FirstArenaRouletteSlot + battleArena - 1,
    };
}
