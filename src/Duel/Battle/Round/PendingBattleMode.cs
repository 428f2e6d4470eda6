using Kelthorn.Menus;

namespace Kelthorn.Battle;

/// <summary>Holds the mode of the next battle. Set it before loading the battle scene.</summary>
public static class PendingBattleMode
{
    public static GameMode Mode { get; private set; }

    /// <summary>Additional data for the mode, such as the bot's level. Null if the mode needs none.</summary>
    public static object? Argument { get; private set; }

    public static void Set(GameMode mode, object? argument = null)
    {
        (Mode, Argument) = (mode, argument);
        BattleHandover.PendingGameMode = mode;
    }

    public static (GameMode Mode, object? Argument) Get() => (Mode, Argument);
}
