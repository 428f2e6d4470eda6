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
/// What can be typed into the console: each public operation is the command of its name. It gets what was typed behind that, in small letters, and returns
/// nothing, or what should have been typed there.
/// </summary>
public sealed class TerminalCommands(Terminal terminal)
{
    public string? quit(List<string> _) => Run(ApplicationHelper.Quit);

    public string? exception(List<string> _) => throw new InvalidOperationException("Yep, it's an exception");

    /// <summary>Two players at this machine. Each time the next of four rounds.</summary>
    public string? test_local(List<string> _) => Run(DebugBattles.StartLocal);

    /// <summary>Against the strongest bot, in the level of a world's boss.</summary>
    public string? test_boss(List<string> words) => ParseEnum<World>(words, DebugBattles.StartBoss, DebugBattles.HasBoss);

    /// <summary>The arrows and obstacles of a world, with numbers that can be changed.</summary>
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
        if (!Stage.Current.Platform.SetVerticalSync(count)) terminal.Print("The processor draws here; it has no screen to wait for.");
    });

    public string? cursor(List<string> words) => ParseOnOff(words, static on => Stage.Current.Platform.ShowsPointer = on);

    /// <summary>The game begins anew as a new player's.</summary>
    public string? reset_profile(List<string> _) => Run(static () =>
    {
        ProfileManager.ResetProfile();
        SaveProvider.Save(withCloud: true);
        SceneLoader.ReloadStart();
    });

    /// <summary>The player's archer wins the round that runs.</summary>
    public string? win(List<string> _) => Run(static () =>
    {
        if (RoundController.Exists && RoundController.I is { IsRunning: true } round) TurnControllerSlave.I.OnFinal(round.GetPlayerArcher().Side, "", showText: false);
    });

    public string? net_sign(List<string> words) => ParseOnOff(words, static on =>
    {
        if (on) NetworkFacade.SignIn();
        else NetworkFacade.SignOut();
    });

    /// <summary>One message to the other player's game, which only writes down that it came.</summary>
    public string? net_send(List<string> words) => ParseOnOff(words, reliable => Send(reliable, 5));

    public string? net_combine(List<string> words) => ParseOnOff(words, reliable => Send(reliable, 3, 5, 4));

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
        words is [var word, ..] && int.TryParse(word, CultureInfo.InvariantCulture, out int value) && isKnown?.Invoke(value) != false ? Run(() => action(value)) : "[amount]";

    private static string? ParseOnOff(List<string> words, Action<bool> action) =>
        words is ["on" or "off", ..] ? Run(() => action(words[0] == "on")) : "[on|off]";

    /// <summary>By name or number.</summary>
    private static string? ParseEnum<T>(List<string> words, Action<T> action, Func<T, bool>? isKnown = null) where T : struct, Enum =>
        words is [var word, ..] && EnumExt.TryParse<T>(word, ignoreCase: true, out var value) && Enum.IsDefined(value) && isKnown?.Invoke(value) != false
            ? Run(() => action(value)) : "[type]";

    /// <summary>Without a number among the battle's messages, as nobody could answer for it.</summary>
    private void Send(bool reliable, params ReadOnlySpan<int> lengths)
    {
        if (!NetworkFacade.IsInRoom) terminal.Print("There is nobody to send it to.");
        foreach (int length in lengths)
            NetworkFacade.Send(MsgProvider.Serialize(
                new(reliable ? MessageType.Reliable : MessageType.NonReliable, MsgCodeName.Test, 0, MsgDispatcher.RoomId, Rnd.RandomByteArray(length))));
    }
}
