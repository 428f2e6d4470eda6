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

/// <summary>One game of a newcomer, without a picture and as fast as the machine can, until he is through or the game is killed. It tells on the console what happens.</summary>
internal sealed class Session
{
    public const string Command = "play", Name = "Newcomer", Problem = "PROBLEM ", Time = "played ", Through = "through", Left = "left";

    /// <summary>Real milliseconds that start-up may take; seconds of a game after which the newcomer is stuck; and until he is allowed to do what he is told.</summary>
    private const int LongestStart = 60_000, LongestGame = 3600, WildTime = 200;

    private const int KilledGames = 4;

    private static readonly (int Width, int Height)[] windows = [(1920, 1080), (1280, 720), (2560, 1080), (1600, 1200)];

    /// <summary>Errors that the trial makes itself: by what it has taken away, and because a disk seems slow where time flies.</summary>
    private readonly string[] expected;

    private readonly HeadlessStage stage;
    private readonly GameApplication game;
    private readonly Random random;
    private readonly Hands hands;
    private readonly Fighter fighter;
    private readonly Gains gains = new();
    private readonly bool isObedient, losesTargets;
    private readonly double end;
    private string doing = "";
    private double now, nextChange;
    private bool hasLostTarget;

    private Session(string folder, int seed, int number)
    {
        random = new(seed * 1000 + number);
        game = new() { Seed = random.Next() };
        (isObedient, losesTargets) = (seed % 2 == 0, seed % 5 == 4);
        expected = ["The cloud's folder doesn't answer", .. losesTargets ? ["nothing to point at"] : Array.Empty<string>()];
        end = number < KilledGames ? 20 + random.NextDouble() * 400 : double.MaxValue;
        stage = new(dataFolder: folder) { AllowsFaults = true };
        stage.Stage.Renderer.IsWanted = false;
        hands = new(Pass);
        fighter = new(hands, random);
        Log.Received += Note;
        GameLogger.LogMessageReceived += Note;
    }

    private static int Step => ProfileManager.Profile.CurrentTutorStep;

    public static int Play(string folder, int seed, int number)
    {
        var session = new Session(folder, seed, number);
        session.Start();
        while (!ProfileManager.Profile.IsTutorCompleted)
        {
            session.Act();
            if (session.now > session.end) session.Kill();
            if (session.now > LongestGame) session.Say(Problem + $"stuck at {(TutorialStepId)Step}: {session.doing}. {session.DescribePlace()}");
            if (session.now > LongestGame || session.stage.Stage.Platform.IsQuitting) return session.Leave(Left);
        }
        session.LookForLeftovers();
        return session.Leave(Through);
    }

    private void Start()
    {
        game.Start();
        for (int i = 0; i < LongestStart && !game.IsFirstPageShown; i++)
        {
            if (i % 100 == 99 && UiIsOver) Press(takesNextStep: true);      // which of two profiles he wants to keep, for example
            stage.Frame();
            Thread.Sleep(1);
        }
        if (!game.IsFirstPageShown) Say(Problem + "the first page doesn't come");
        Say(gains.DescribeStart());
        Say($"starts at {(TutorialStepId)Step}");
    }

    /// <summary>Does one thing, as a person does who looks for a moment first.</summary>
    private void Act()
    {
        if (now > nextChange) ChangeSomething();
        Pass(0.2 + random.NextDouble() * (random.Next(4) == 0 ? 4 : 0.5), []);
        if (UITransitionEffect.I is { IsShown: true } or { IsPlaying: true }) return;
        if (EventSystem.Current.Selected?.Get<TextField>() is { } field)
        {
            Do("writes");
            if (field.Text.Length < 3) hands.Type(Name);
            hands.Key(random.Next(4) == 0 ? KeyCode.Escape : KeyCode.Enter);
            return;
        }
        bool listens = isObedient || (now > WildTime && random.Next(5) > 0);
        var target = TutorialGuide.Current?.Target;
        if (target is not null && losesTargets && !hasLostTarget && random.Next(4) == 0)
        {
            Say($"loses {target.Object.Path}");
            hasLostTarget = true;
            target.Object.SetActive(false);
        }
        else if (target is not null && (listens || random.Next(6) == 0)) Follow(target, TutorialGuide.Current!.Destination);
        else if (Fighter.IsMyTurn)
        {
            Do("shoots");
            fighter.Shoot(random.Next(5) == 0 ? 25 : 4);
        }
        else if (SceneLoader.CurrentScene == SceneId.Round && !UiIsOver) Do("looks on");
        else if (ProfileManager.IsTutorialCompleted && listens && TutorialGuide.Current is null) OpenFlag();
        else Press(listens);
    }

    private static bool UiIsOver => !OverlayPopupController.I.HasNoActivePopup();

    private void Follow(RectTransform target, RectTransform? destination)
    {
        Do($"is led to {target.Object.Path}");
        if (hands.Device == Device.Mouse)
        {
            if (destination is null) hands.Click(target);
            else hands.Drag(Canvas.MiddleOf(target), Canvas.MiddleOf(destination));
        }
        else if (EventSystem.Current is { ShowsFocus: true, Selected: { } selected } && selected.Transform.IsBelow(target)) hands.Confirm();
        else hands.Move((KeyCode)random.Next((int)KeyCode.Right, (int)KeyCode.Up + 1));
    }

    /// <summary>Whatever can be pressed. Who only does what he is told takes the next step, if there is one.</summary>
    private void Press(bool takesNextStep)
    {
        if (!takesNextStep && random.Next(12) == 0)
        {
            Do("goes back");
            hands.GoBack();
            return;
        }
        if (hands.Device != Device.Mouse && random.Next(3) > 0)
        {
            Do("moves the focus");
            hands.Move((KeyCode)random.Next((int)KeyCode.Right, (int)KeyCode.Up + 1));
            if (random.Next(2) == 0) hands.Confirm();
            return;
        }
        Selectable[] open = [.. stage.Stage.FindAll<Selectable>().Where(static button => button.IsInteractable && Hands.CanClick(button.Rect))];
        Selectable[] next = [.. open.Where(static button => button is ClickAnywhereButton || PaperControls.IsGold(button))];
        if (takesNextStep && next.Length > 0 && random.Next(8) > 0) open = next;
        // Pages go on by themselves, too.
        if (open.Length == 0 || (takesNextStep && open != next && random.Next(4) > 0))
        {
            Do("waits");
            return;
        }
        var chosen = open[random.Next(open.Length)];
        Do($"presses {chosen.Object.Path}");
        hands.Click(chosen.Rect);
    }

    /// <summary>What he is curious about once he knows his way.</summary>
    private void OpenFlag()
    {
        if (UiController.HasPopup || UiIsOver || SceneLoader.CurrentScene != SceneId.Start)
        {
            Press(takesNextStep: true);
            return;
        }
        if (Step == (int)TutorialStepId.step_13_show_all_ui_elements)
        {
            Do("goes home");
            if (!UiController.IsPageShown(BottomMainUI.PageName)) hands.GoBack();
            return;
        }
        Do("opens his flag");
        if (!UiController.IsPageShown(CustomizeScreen.PageName)) UiController.ChangeScreen(CustomizeScreen.PageName);
        Pass(1, []);
        UiController.GetPanel<CustomizeScreen>(CustomizeScreen.PageName)?.OnClick_ItemBtn(CustomizeWindowType.Flag);
    }

    private void ChangeSomething()
    {
        nextChange = now + 20 + random.NextDouble() * 60;
        hands.Device = (Device)random.Next(3);
        var (width, height) = windows[random.Next(windows.Length)];
        stage.Stage.Screen.Resize(width, height);
    }

    private void Pass(double seconds, InputEvent[] events)
    {
        int frames = Math.Max(1, (int)(seconds * 60));
        for (int i = 0; i < frames; i++)
        {
            stage.Frame(1 / 60.0, i == 0 ? events : []);
            foreach (string gain in gains.Look()) Say(gain);
        }
        now += frames / 60.0;
    }

    /// <summary>In the midst of everything, also of a save.</summary>
    private void Kill()
    {
        Say("is killed");
        Leave(Left);
        Process.GetCurrentProcess().Kill();
    }

    private int Leave(string how)
    {
        if (stage.Stage.Platform.IsQuitting)
        {
            var saving = game.Save();
            while (!saving.IsCompleted) stage.Frame();
        }
        Say($"{Time}{now:0.0}");
        Say(how);
        Console.Out.Flush();
        return 0;
    }

    private void LookForLeftovers()
    {
        Pass(3, []);
        if (TutorialGuide.Current is not null) Say(Problem + "a guide is left");
        if (stage.Stage.FindAll<TutorialHand>().Any()) Say(Problem + "a hand is left");
        if (stage.Stage.FindAll<Selectable>().FirstOrDefault(static button => !EventSystem.Current.IsOpen(button)) is { } locked) Say(Problem + $"a lock is left on {locked.Object.Path}");
        var listeners = from assembly in AppDomain.CurrentDomain.GetAssemblies()
            where assembly.GetName().Name!.StartsWith("Kelthorn", StringComparison.Ordinal) || assembly.GetName().Name!.StartsWith("Morvek", StringComparison.Ordinal)
            from type in assembly.GetTypes()
            where !type.ContainsGenericParameters
            from field in type.GetFields(BindingFlags.Static | BindingFlags.NonPublic | BindingFlags.Public | BindingFlags.DeclaredOnly)
            where typeof(MulticastDelegate).IsAssignableFrom(field.FieldType) && type.GetEvent(field.Name, BindingFlags.Static | BindingFlags.NonPublic | BindingFlags.Public) is not null
            from listener in (field.GetValue(null) as MulticastDelegate)?.GetInvocationList() ?? []
            where listener.Method.DeclaringType?.Namespace == typeof(TutorialGuide).Namespace
            select $"{type.Name}.{field.Name}";
        foreach (string left in listeners) Say(Problem + $"a lesson still listens to {left}");
    }

    /// <summary>What he sees, and what would happen if he went back.</summary>
    private string DescribePlace()
    {
        var cover = UITransitionEffect.I;
        var back = UIHardBackManager.I;
        return $"""
            There are {List<UiPanel>()}; popups: {List<BaseOverlayPopup>()}; {(cover.IsShown ? "covered" : cover.IsPlaying ? "the cover moves" : "not covered")}; {back.Top?.Object.Path ?? "nobody"} {(back.IsBlocked ? "would answer" : "answers")} the way back
            """;

        string List<T>() where T : Component => string.Join(", ", stage.Stage.FindAll<T>().Where(static it => it.Object.IsActive).Select(static it => it.Object.Name).DefaultIfEmpty("none"));
    }

    private void Do(string what)
    {
        if (what != doing) Say($"{now,7:0.0}  {(TutorialStepId)Step}  {what}");
        doing = what;
    }

    private void Note(string text, string line, LogLevel level)
    {
        if (level is not (LogLevel.Error or LogLevel.Exception) || Array.Exists(expected, part => line.Contains(part, StringComparison.Ordinal))) return;
        Say(Problem + $"{text}{line}".ReplaceLineEndings(" | "));
    }

    private void Say(string line) => Console.WriteLine(line);
}
