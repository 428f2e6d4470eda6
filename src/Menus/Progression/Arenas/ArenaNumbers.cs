using Kelthorn.Battle;

namespace Kelthorn.Progression;

/// <summary>
/// Converts between the arena IDs used on the arena page and those used in battles. Regular arenas start at 1, and -1 is the local
/// two-player mode. Only training differs: it is 0 on the arena page, but -2 in a battle.
/// </summary>
public static class ArenaNumbers
{
    /// <summary>Arena ID of the training mode in a battle.</summary>
    public const int TrainingBattle = -2;

    /// <summary>Converts an arena ID from the arena page into the one used in a battle.</summary>
    public static int ToBattleArena(int arena) => arena == GlobalValues.TrainingArenaId ? TrainingBattle : arena;

    /// <summary>Returns the index of an arena's card on the arena page, given the arena ID used in a battle.</summary>
    public static int ToSlot(int battleArena) => battleArena switch
    {
        TrainingBattle => 0,
        GlobalValues.FriendOfflineArenaId => 1,
        _ => GlobalValues.FirstArenaRouletteSlot + battleArena - 1,
    };
}
