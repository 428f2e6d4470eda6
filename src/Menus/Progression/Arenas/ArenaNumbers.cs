using Kelthorn.Battle;

namespace Kelthorn.Progression;

/// <summary>
/// Converts between the arena numbers of the arena page and those in battles. Arenas start at 1, and -1 is the two-player mode on one
/// device. Training is 0 on the arena page, but -2 in a battle.
/// </summary>
public static class ArenaNumbers
{
    /// <summary>Number of the training arena in a battle.</summary>
    public const int TrainingBattle = -2;

    /// <summary>Converts an arena's number on the arena page into its number in a battle.</summary>
    public static int ToBattleArena(int arena) => arena == GlobalValues.TrainingArenaId ? TrainingBattle : arena;

    /// <summary>Returns the index of an arena's card on the arena page. Expects the arena's number in a battle.</summary>
    public static int ToSlot(int battleArena) => battleArena switch
    {
        TrainingBattle => 0,
        GlobalValues.FriendOfflineArenaId => 1,
        _ => GlobalValues.FirstArenaRouletteSlot + battleArena - 1,
    };
}
