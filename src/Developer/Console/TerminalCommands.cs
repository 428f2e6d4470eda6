using System.Globalization;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Developer;

/// <summary>
/// Commands of the developer console. Each public method defines the command of the same name. It receives the command's arguments in lower
/// case, and returns a usage hint if they are invalid, or null otherwise.
/// </summary>
public sealed class TerminalCommands(Terminal terminal)
{
    public string? quit(List<string> _) => Run(ApplicationHelper.Quit);

    public string? exception(List<string> _) => throw new InvalidOperationException("Yep, it's an exception");

    /// <summary>Starts a battle between two players on this computer. Each call moves on to the next of four test rounds.</summary>
    public string? test_local(List<string> _) => Run(DebugBattles.StartLocal);

    /// <summary>Starts a battle against the strongest bot in the given world's boss level.</summary>
    public string? test_boss(List<string> words) => ParseEnum<World>(words, DebugBattles.StartBoss, DebugBattles.HasBoss);

    /// <summary>
    /// Starts a test round with the given world's arrows and obstacles. Also adds arrow physics settings to the options panel.
    /// </summary>
    public string? test_obst(List<string> words) => ParseEnum<World>(words, DebugBattles.StartObstacles);

    public string? help(List<string> _) => Run(terminal.ListCommands);

    public string? clear(List<string> _) => Run(terminal.ClearLog);

    public string? close(List<string> _) => Run(terminal.Toggle);

    public string? gc(List<string> _) => Run(GC.Collect);

    public string? menu(List<string> _) => Run(static () =>
    {
        MenuUIController.EntryMode = MenuEntryMode.Menu;
        SceneLoader.LoadScene(SceneId.Start);
    });

    public string? setfps(List<string> words) => ParseInt(words, static rate => Stage.Current.Platform.FrameRate = rate);

    public string? statusbar(List<string> words) => ParseOnOff(words, StatusBar.SetShown);

    public string? music(List<string> words) => ParseOnOff(words, SoundManager.SetMusicEnabled);

    public string? sound(List<string> words) => ParseOnOff(words, SoundManager.SetSoundEnabled);

    public string? wind(List<string> words) => ParseOnOff(words, PlayTerms.SetWindEnabled);

    public string? setvsync(List<string> words) => ParseInt(words, count =>
    {
        if (!Stage.Current.Platform.SetVerticalSync(count))
            terminal.Print("Vertical sync isn't available, because the game is drawn without a graphics card.");
    });

    public string? cursor(List<string> words) => ParseOnOff(words, static on => Stage.Current.Platform.IsPointerVisible = on);

    /// <summary>Deletes the player's progress and restarts the game with a new profile.</summary>
    public string? reset_profile(List<string> _) => Run(static () =>
    {
        ProfileManager.ResetProfile();
        SaveProvider.Save(withCloud: true);
        SceneLoader.ReloadStart();
    });

    /// <summary>Ends the current round with a win for the player.</summary>
    public string? win(List<string> _) => Run(static () =>
    {
        if (RoundController.Exists && RoundController.I is { IsRunning: true } round)
            TurnControllerSlave.I.OnFinal(round.GetPlayerArcher().Side, "", showText: false);
    });

    public string? net_sign(List<string> words) => ParseOnOff(words, static on =>
    {
        if (on) NetworkFacade.SignIn();
        else NetworkFacade.SignOut();
    });

    /// <summary>
    /// Sends a test message to the opponent's client, which logs and drops it. Pass "on" for a reliable message, "off" for an unreliable
    /// one.
    /// </summary>
    public string? net_send(List<string> words) => ParseOnOff(words, reliable => Send(reliable, 5));

    /// <summary>Sends three test messages in a row. Otherwise works like <see cref="net_send"/>.</summary>
    public string? net_combine(List<string> words) => ParseOnOff(words, reliable => Send(reliable, 3, 5, 4));

    /// <summary>Changes a gamepad's type. The arguments are the gamepad's index (0 or 1) and a <see cref="GamepadType"/>.</summary>
    public string? setgamepad(List<string> words)
    {
        string? problem = ParseInt(words, static _ => { }, static slot => slot is 0 or 1);
        if (problem is null)
        {
            int slot = int.Parse(words[0], CultureInfo.InvariantCulture);
            words.RemoveAt(0);
            problem = ParseEnum<GamepadType>(words, type => GameInputManager.Device.ReplaceDevice(slot, type));
        }
        return problem is null ? null : "[num] [type]";
    }

    private static string? Run(Action action)
    {
        action();
        return null;
    }

    private static string? ParseInt(List<string> words, Action<int> action, Func<int, bool>? isKnown = null) =>
        words is [var word, ..] && int.TryParse(word, CultureInfo.InvariantCulture, out int value) && isKnown?.Invoke(value) != false
            ? Run(() => action(value))
            : "[amount]";

    private static string? ParseOnOff(List<string> words, Action<bool> action) =>
        words is ["on" or "off", ..] ? Run(() => action(words[0] == "on")) : "[on|off]";

    /// <summary>Parses the first argument as an enum value, by name or number, and passes it to the action.</summary>
    private static string? ParseEnum<T>(List<string> words, Action<T> action, Func<T, bool>? isKnown = null) where T : struct, Enum =>
        words is [var word, ..] && EnumExt.TryParse<T>(word, ignoreCase: true, out var value) && Enum.IsDefined(value) && isKnown?.Invoke(value) != false
            ? Run(() => action(value))
            : "[type]";

    /// <summary>
    /// Sends test messages with random content. They don't use the battle's sequence numbers: the opponent's client drops test messages and
    /// would otherwise wait forever for the missing numbers.
    /// </summary>
    /// <param name="reliable">Whether to send them as reliable messages.</param>
    /// <param name="lengths">Size of each message's content, in bytes.</param>
    private void Send(bool reliable, params ReadOnlySpan<int> lengths)
    {
        if (!NetworkFacade.IsInRoom) terminal.Print("There is no other player to send a message to.");
        foreach (int length in lengths)
        {
            var type = reliable ? MessageType.Reliable : MessageType.NonReliable;
            NetworkFacade.Send(MsgProvider.Serialize(new(type, MsgCodeName.Test, 0, MsgDispatcher.RoomId, Rnd.RandomByteArray(length))));
        }
    }
}
