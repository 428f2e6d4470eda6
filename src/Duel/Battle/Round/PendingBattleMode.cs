using Kelthorn.Menus;

namespace Kelthorn.Battle;

/// <summary>Which battle the round scene plays next: set it, then load the scene.</summary>
public static class PendingBattleMode
{
    public static GameMode Mode { get; private set; }

    /// <summary>What the mode needs to know: the level of the bot.</summary>
    public static object? Argument { get; private set; }

    public static void Set(GameMode mode, object? argument = null)
    {
        (Mode, Argument) = (mode, argument);
        BattleHandover.PendingGameMode = mode;
    }

    public static (GameMode Mode, object? Argument) Get() => (Mode, Argument);
}
