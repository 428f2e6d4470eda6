using System.Diagnostics;
using System.Reflection;
using Kelthorn.App;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Tutorial;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Tools.Newcomers;

/// <summary>
/// Plays the game as a simulated new player until the tutorial is complete or the game is killed. Runs headless, as fast as possible, and
/// reports to <see cref="Newcomer"/> through standard output.
/// </summary>
internal sealed class Session
{
    /// <summary>Command-line argument that starts a session.</summary>
    public const string Command = "play";

    /// <summary>Text that the simulated player types into every text field.</summary>
    public const string TypedText = "Newcomer";

    /// <summary>Prefix of each output line that reports a problem.</summary>
    public const string ProblemPrefix = "PROBLEM ";

    /// <summary>Prefix of the output line that gives the playing time in seconds.</summary>
    public const string PlayedPrefix = "played ";

    /// <summary>Last line the process prints if the player has completed the tutorial.</summary>
    public const string FinishedLine = "through";

    /// <summary>Last line the process prints if the session ends before the tutorial is complete.</summary>
    public const string UnfinishedLine = "left";

    /// <summary>Maximum number of frames to wait for the first page at startup. Each frame takes at least a millisecond.</summary>
    private const int MaxStartFrames = 60_000;

    /// <summary>Playing time in one session after which the player counts as stuck, in seconds.</summary>
    private const int MaxGameSeconds = 3600;

    /// <summary>Playing time, in seconds, after which players who ignore the tutorial start to follow it most of the time.</summary>
    private const int DisobedientSeconds = 200;

    /// <summary>Number of sessions to kill at a random time, starting with the player's first. Later sessions can finish.</summary>
    private const int KilledGames = 4;

    private static readonly (int Width, int Height)[] windows = [(1920, 1080), (1280, 720), (2560, 1080), (1600, 1200)];

    /// <summary>Substrings of error messages caused by the simulation itself. These errors aren't reported as problems.</summary>
    private readonly string[] ignoredErrors;

    private readonly HeadlessStage stage;
    private readonly GameApplication game;
    private readonly Random random;
    private readonly SimulatedInput input;
    private readonly Fighter fighter;
    private readonly TutorialRewards rewards = new();

    /// <summary>Whether the player always does what the tutorial says.</summary>
    private readonly bool isObedient;

    /// <summary>Whether to hide one UI element per session while the tutorial is pointing at it.</summary>
    private readonly bool hidesTarget;

    /// <summary>Playing time after which the game is killed, in seconds.</summary>
    private readonly double killTime;

    private string currentAction = "";

    /// <summary>Playing time in this session so far, in seconds.</summary>
    private double playedSeconds;

    /// <summary>Playing time at which the input device and the window size change next, in seconds.</summary>
    private double nextChangeTime;

    private bool hasHiddenTarget;

    private Session(string folder, int seed, int number)
    {
        random = new(seed * 1000 + number);
        game = new() { Seed = random.Next() };
        isObedient = seed % 2 == 0;
        hidesTarget = seed % 5 == 4;

        // Game time runs so fast that access to the cloud folder appears to time out.
        ignoredErrors = ["The cloud's folder doesn't answer", .. hidesTarget ? ["nothing to point at"] : Array.Empty<string>()];
        killTime = number < KilledGames ? 20 + random.NextDouble() * 400 : double.MaxValue;
        stage = new(dataFolder: folder) { AllowsErrors = true };
        stage.Stage.Renderer.HasViewer = false;

        input = new(RunGame);
        fighter = new(input, random);
        Log.Received += Note;
        GameLogger.LogMessageReceived += Note;
    }

    /// <summary>The current tutorial step, as the integer value of a <see cref="TutorialStepId"/>.</summary>
    private static int Step => ProfileManager.Profile.CurrentTutorStep;

    /// <summary>Plays one session and returns the process exit code.</summary>
    /// <param name="folder">Folder for the game's files.</param>
    /// <param name="seed">Random seed of the simulated player.</param>
    /// <param name="number">Index of this session, starting at 0 for the player's first.</param>
    public static int Play(string folder, int seed, int number)
    {
        var session = new Session(folder, seed, number);
        session.Start();
        while (!ProfileManager.Profile.IsTutorCompleted)
        {
            session.Act();
            if (session.playedSeconds > session.killTime) session.Kill();
            if (session.playedSeconds > MaxGameSeconds)
                session.WriteLine(ProblemPrefix + $"stuck at {(TutorialStepId)Step}: {session.currentAction}. {session.DescribeScreen()}");
            if (session.playedSeconds > MaxGameSeconds || session.stage.Stage.Platform.IsQuitting)
                return session.EndOutput(UnfinishedLine);
        }

        session.ReportLeftovers();
        return session.EndOutput(FinishedLine);
    }

    private void Start()
    {
        game.Start();
        for (int i = 0; i < MaxStartFrames && !game.IsFirstPageShown; i++)
        {
            // Answer questions that block the start, for example which of two profiles to keep.
            if (i % 100 == 99 && IsPopupOpen) Press(takesNextStep: true);
            stage.Frame();
            Thread.Sleep(1);
        }

        if (!game.IsFirstPageShown) WriteLine(ProblemPrefix + "the first page didn't appear");
        WriteLine(rewards.DescribeStart());
        WriteLine($"starts at {(TutorialStepId)Step}");
    }

    /// <summary>Waits for a moment, as a person would, and then performs one action.</summary>
    private void Act()
    {
        if (playedSeconds > nextChangeTime) ChangeDeviceAndWindow();
        RunGame(0.2 + random.NextDouble() * (random.Next(4) == 0 ? 4 : 0.5), []);
        if (UITransitionEffect.I is { IsShown: true } or { IsPlaying: true }) return;

        if (EventSystem.Current.Selected?.Get<TextField>() is { } field)
        {
            ReportAction("types");
            if (field.Text.Length < 3) input.Type(TypedText);
            input.Key(random.Next(4) == 0 ? KeyCode.Escape : KeyCode.Enter);
            return;
        }

        bool listens = isObedient || (playedSeconds > DisobedientSeconds && random.Next(5) > 0);
        var target = TutorialGuide.Current?.Target;

        if (target is not null && hidesTarget && !hasHiddenTarget && random.Next(4) == 0)
        {
            WriteLine($"loses {target.Object.Path}");
            hasHiddenTarget = true;
            target.Object.SetActive(false);
        }
        else if (target is not null && (listens || random.Next(6) == 0))
        {
            Follow(target, TutorialGuide.Current!.Destination);
        }
        else if (Fighter.CanShoot)
        {
            ReportAction("shoots");
            fighter.Shoot(random.Next(5) == 0 ? 25 : 4);
        }
        else if (SceneLoader.CurrentScene == SceneId.Round && !IsPopupOpen)
        {
            ReportAction("watches");
        }
        else if (ProfileManager.IsTutorialCompleted && listens && TutorialGuide.Current is null)
        {
            OpenFlag();
        }
        else
        {
            Press(listens);
        }
    }

    /// <summary>Whether an overlay popup is open.</summary>
    private static bool IsPopupOpen => !OverlayPopupController.I.HasNoActivePopup();

    /// <summary>
    /// Clicks or drags the element that the tutorial is pointing at. With the keyboard or gamepad, each call moves the focus in a random
    /// direction, or confirms once the focus is on the element.
    /// </summary>
    /// <param name="target">The element to click or drag.</param>
    /// <param name="destination">The element to drag the target to, or null to click the target.</param>
    private void Follow(RectTransform target, RectTransform? destination)
    {
        ReportAction($"follows the tutorial to {target.Object.Path}");

        if (input.Device == Device.Mouse)
        {
            if (destination is null) input.Click(target);
            else input.Drag(Canvas.CenterOf(target), Canvas.CenterOf(destination));
        }
        else if (EventSystem.Current is { ShowsFocus: true, Selected: { } selected } && selected.Transform.IsWithin(target))
        {
            input.Confirm();
        }
        else
        {
            input.Move((KeyCode)random.Next((int)KeyCode.Right, (int)KeyCode.Up + 1));
        }
    }

    /// <summary>Presses a random button. Sometimes goes back or waits instead.</summary>
    /// <param name="takesNextStep">Whether to prefer buttons that lead to the next step, and never go back.</param>
    private void Press(bool takesNextStep)
    {
        if (!takesNextStep && random.Next(12) == 0)
        {
            ReportAction("goes back");
            input.GoBack();
            return;
        }

        if (input.Device != Device.Mouse && random.Next(3) > 0)
        {
            ReportAction("moves the focus");
            input.Move((KeyCode)random.Next((int)KeyCode.Right, (int)KeyCode.Up + 1));
            if (random.Next(2) == 0) input.Confirm();
            return;
        }

        Selectable[] open = [.. stage.Stage.FindAll<Selectable>().Where(static button => button.IsInteractable && SimulatedInput.CanClick(button.Rect))];
        Selectable[] next = [.. open.Where(static button => button is ClickAnywhereButton || PaperControls.IsGold(button))];

        if (takesNextStep && next.Length > 0 && random.Next(8) > 0) open = next;

        // Some pages continue on their own, so the newcomer often waits.
        if (open.Length == 0 || (takesNextStep && open != next && random.Next(4) > 0))
        {
            ReportAction("waits");
            return;
        }

        var chosen = open[random.Next(open.Length)];
        ReportAction($"presses {chosen.Object.Path}");
        input.Click(chosen.Rect);
    }

    /// <summary>Goes to the flag editor, where the tutorial continues. This can take several calls.</summary>
    private void OpenFlag()
    {
        if (UiController.HasPopup || IsPopupOpen || SceneLoader.CurrentScene != SceneId.Start)
        {
            Press(takesNextStep: true);
            return;
        }

        if (Step == (int)TutorialStepId.step_13_show_all_ui_elements)
        {
            ReportAction("goes home");
            if (!UiController.IsPageShown(BottomMainUI.PageName)) input.GoBack();
            return;
        }

        ReportAction("opens his flag");
        if (!UiController.IsPageShown(CustomizeScreen.PageName)) UiController.ChangeScreen(CustomizeScreen.PageName);
        RunGame(1, []);
        UiController.GetPanel<CustomizeScreen>(CustomizeScreen.PageName)?.OnClick_ItemBtn(CustomizeWindowType.Flag);
    }

    /// <summary>Switches to a random input device and a random window size.</summary>
    private void ChangeDeviceAndWindow()
    {
        nextChangeTime = playedSeconds + 20 + random.NextDouble() * 60;
        input.Device = (Device)random.Next(3);
        var (width, height) = windows[random.Next(windows.Length)];
        stage.Stage.Screen.Resize(width, height);
    }

    /// <summary>Runs the game for the given time and reports any rewards that the player receives.</summary>
    /// <param name="seconds">Playing time, in seconds.</param>
    /// <param name="events">Input events for the first frame.</param>
    private void RunGame(double seconds, InputEvent[] events)
    {
        int frames = Math.Max(1, (int)(seconds * 60));
        for (int i = 0; i < frames; i++)
        {
            stage.Frame(1 / 60.0, i == 0 ? events : []);
            foreach (string gain in rewards.FindNewRewards()) WriteLine(gain);
        }
        playedSeconds += frames / 60.0;
    }

    /// <summary>Kills this process without warning, possibly while the game is being saved.</summary>
    private void Kill()
    {
        WriteLine("is killed");
        EndOutput(UnfinishedLine);
        Process.GetCurrentProcess().Kill();
    }

    /// <summary>Prints the final output lines and returns the process exit code. Saves the game first if the player has quit.</summary>
    /// <param name="lastLine">Either <see cref="FinishedLine"/> or <see cref="UnfinishedLine"/>.</param>
    private int EndOutput(string lastLine)
    {
        if (stage.Stage.Platform.IsQuitting)
        {
            var saving = game.Save();
            while (!saving.IsCompleted) stage.Frame();
        }
        WriteLine($"{PlayedPrefix}{playedSeconds:0.0}");
        WriteLine(lastLine);
        Console.Out.Flush();
        return 0;
    }

    /// <summary>Reports anything left over from the completed tutorial, such as locked buttons.</summary>
    private void ReportLeftovers()
    {
        RunGame(3, []);

        if (TutorialGuide.Current is not null) WriteLine(ProblemPrefix + "a tutorial guide is left");
        if (stage.Stage.FindAll<TutorialHand>().Any()) WriteLine(ProblemPrefix + "a tutorial hand is left");
        if (stage.Stage.FindAll<Selectable>().FirstOrDefault(static button => !EventSystem.Current.CanUse(button)) is { } locked)
            WriteLine(ProblemPrefix + $"a lock is left on {locked.Object.Path}");

        // The listeners of a static event are stored in a static field with the same name.
        const BindingFlags statics = BindingFlags.Static | BindingFlags.NonPublic | BindingFlags.Public;
        var listeners = from assembly in AppDomain.CurrentDomain.GetAssemblies()
            let name = assembly.GetName().Name!
            where name.StartsWith("Kelthorn", StringComparison.Ordinal) || name.StartsWith("Morvek", StringComparison.Ordinal)
            from type in assembly.GetTypes()
            where !type.ContainsGenericParameters
            from field in type.GetFields(statics | BindingFlags.DeclaredOnly)
            where typeof(MulticastDelegate).IsAssignableFrom(field.FieldType) && type.GetEvent(field.Name, statics) is not null
            from listener in (field.GetValue(null) as MulticastDelegate)?.GetInvocationList() ?? []
            where listener.Method.DeclaringType?.Namespace == typeof(TutorialGuide).Namespace
            select $"{type.Name}.{field.Name}";
        foreach (string left in listeners) WriteLine(ProblemPrefix + $"the tutorial still listens to {left}");
    }

    /// <summary>
    /// Describes the open pages and popups, and what handles the Back button. This helps to find out why a player is stuck.
    /// </summary>
    private string DescribeScreen()
    {
        var cover = UITransitionEffect.I;
        string coverState = cover switch
        {
            { IsShown: true } => "shown",
            { IsPlaying: true } => "moving",
            _ => "hidden",
        };

        var back = UIHardBackManager.I;
        string backHandler = $"{back.Top?.Object.Path ?? "none"}{(back.IsBlocked ? " (blocked)" : "")}";
        return $"Pages: {List<UiPanel>()}; popups: {List<BaseOverlayPopup>()}; transition: {coverState}; Back button: {backHandler}";

        string List<T>() where T : Component => string.Join(", ", stage.Stage.FindAll<T>()
            .Where(static component => component.Object.IsActive)
            .Select(static component => component.Object.Name)
            .DefaultIfEmpty("none"));
    }

    /// <summary>Prints what the player is doing, if that has changed.</summary>
    private void ReportAction(string action)
    {
        if (action != currentAction) WriteLine($"{playedSeconds,7:0.0}  {(TutorialStepId)Step}  {action}");
        currentAction = action;
    }

    private void Note(string text, string line, LogLevel level)
    {
        if (level is not (LogLevel.Error or LogLevel.Exception)) return;
        if (Array.Exists(ignoredErrors, part => line.Contains(part, StringComparison.Ordinal))) return;
        WriteLine(ProblemPrefix + $"{text}{line}".ReplaceLineEndings(" | "));
    }

    private void WriteLine(string line) => Console.WriteLine(line);
}
