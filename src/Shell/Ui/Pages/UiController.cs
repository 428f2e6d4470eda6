using Kelthorn.Engine;
using Kelthorn.Ui;
using Morvek.Common;

namespace Tamsel.UI;

/// <summary>
/// Opens and closes the pages of the scene by their names. Popups lie on top and come and go alone: <see cref="Open"/>, <see cref="Close"/>. Screens change in
/// groups: <see cref="ChangeScreen"/>, <see cref="BackScreen"/>. A name that no page bears is logged as a fault.
/// </summary>
public sealed class UiController : Component
{
    /// <summary>Where a rival is looked for and a duel's result is shown.</summary>
    public const string VersusScreen = "VersusScreen";

    private const string BottomMainScreen = "BottomMainScreen";

    private static UiController? instance;

    private readonly List<UiPage> pages = [];
    private readonly List<UiPage> opened = [];
    private readonly List<IReadOnlyList<IUiScreen>> history = [];
    private IReadOnlyList<IUiScreen> current = [];

    /// <summary>Before the page does anything.</summary>
    public static event Action<UiPageInfo>? PageOpened;

    /// <summary>Before anything is hidden; also for a page that was not open.</summary>
    public static event Action<UiPageInfo>? PageClosed;

    /// <summary>The one of the loaded scene; scenes without pages have none.</summary>
    public static UiController? Instance => instance.Alive();

    /// <summary>Makes a page known.</summary>
    public UiPage AddPage(string name, UiPanel panel, bool isPopup)
    {
        if (pages.Exists(p => p.Name == name)) throw new ArgumentException($"There is a page \"{name}\" already.", nameof(name));
        var page = new UiPage(this, name, panel, isPopup);
        pages.Add(page);
        return page;
    }

    public static UiPage? GetPage(string name) => Instance?.pages.Find(p => p.Name == name && p.Panel.IsAlive());

    public static UiPanel? GetPanel(string name) => Find(name)?.Panel;

    /// <summary>The page's own script.</summary>
    public static T? GetPanel<T>(string name) where T : class => GetPanel(name)?.Object.Get<T>();

    /// <summary>Shows a page; a popup lies over all that opened before it.</summary>
    public static void Open(string name)
    {
        if (Find(name) is not { } page) return;
        Instance!.AddToOpens(page);
        page.Open();
        PageOpened.Raise(new(name, page.IsPopup));
    }

    public static void Close(string name)
    {
        if (Find(name) is not { } page) return;
        PageClosed.Raise(new(name, page.IsPopup));
        Instance!.opened.Remove(page);
        Instance.current = [.. Instance.current.Where(screen => screen.ScreenName != name)];       // the way back may have made it one of them
        page.Close();
    }

    /// <summary>Shows a page at once, and doesn't count it as opened.</summary>
    public static void ActivatePage(string name)
    {
        if (Find(name) is not { } page) return;
        page.Panel.SetInteractable(true);
        page.Panel.Object.SetActive(true);
        PageOpened.Raise(new(name, page.IsPopup));
    }

    /// <summary>Lets a page take the pointer, and counts it as opened; or lets the pointer through.</summary>
    public static void SetInteractable(string name, bool on)
    {
        if (Find(name) is not { } page) return;
        if (on) Instance!.AddToOpens(page);
        page.Panel.SetInteractable(on);
    }

    /// <summary>Whether it was opened and its panel is shown.</summary>
    public static bool IsPageOpen(string name) => GetPage(name) is { IsOpen: true };

    /// <summary>Whether it is counted as opened, or is a screen of the current group.</summary>
    public static bool IsPageShown(string name) =>
        Instance is { } it && (it.opened.Exists(p => p.Name == name) || it.current.Any(s => s.ScreenName == name));

    /// <summary>Whether it is there to be seen. One that was closed because another one was opened over it is still counted as shown.</summary>
    public static bool IsPageVisible(string name) => IsPageShown(name) && GetPanel(name) is { Object.IsActive: true };

    /// <summary>Whether something lies over the screens, or still goes.</summary>
    public static bool HasPopup => Instance?.pages.Exists(static p => p.IsPopup && p.Panel.Object.IsActive) == true;

    /// <summary>What lies over everything else.</summary>
    public static UiPanel? TopPopup => Instance?.pages.Where(static p => p.IsPopup && p.Panel.Object.IsActive).MaxBy(static p => p.Panel.Transform, Canvas.DrawingOrder)?.Panel;

    /// <summary>Puts these screens in the place of the current ones; popups close at once.</summary>
    public static void ChangeScreen(params IReadOnlyList<string> names) => Instance?.Change(names);

    /// <summary>Back to the screens before the last change.</summary>
    public static void BackScreen() => Instance?.GoBack();

    protected override void OnCreated() => instance = this;

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    private void Change(IReadOnlyList<string> names)
    {
        FindOpened();
        var leaving = new List<IUiScreen>();
        foreach (var page in opened.ToArray())
        {
            if (page.Screen is { } screen) leaving.Add(screen);
            else page.CloseImmediately();
        }
        opened.Clear();
        if (UIBlurBack.Exists) UIBlurBack.I.ForceHide();
        foreach (var screen in leaving) CloseScreen(screen);
        history.Add(leaving);
        current = [.. names.Select(FindScreen).OfType<IUiScreen>()];
        foreach (var screen in current) OpenScreen(screen, "Change to screen");
    }

    private void GoBack()
    {
        if (current.Count == 0 || history.Count == 0) return;
        var former = history[^1];
        history.RemoveAt(history.Count - 1);
        // Nobody goes back to a battle that is over, nor to nothing at all: the way leads home instead.
        if (former.Count == 0 || former.Any(s => s.ScreenName == VersusScreen))
        {
            Change([BottomMainScreen]);
            return;
        }
        foreach (var screen in current) CloseScreen(screen);
        FindOpened();
        current = [.. former.Union(opened.Select(p => p.Screen).OfType<IUiScreen>())];
        foreach (var screen in current) OpenScreen(screen, "Back to screen");
    }

    /// <summary>For who wants to do something with it: there must be such a page.</summary>
    private static UiPage? Find(string name)
    {
        if (Instance is { } it && !it.pages.Exists(p => p.Name == name)) Log.Exception(new ArgumentException($"There is no page \"{name}\"."), it);
        return GetPage(name);
    }

    private static IUiScreen? FindScreen(string name)
    {
        var screen = Find(name)?.Screen;
        if (screen is null) GameLogger.LogError("UIScreen not found", LogChannel.Debug);
        return screen;
    }

    private void OpenScreen(IUiScreen screen, string way)
    {
        PageOpened.Raise(new(screen.ScreenName, false));
        GameLogger.Log($"{way}: {screen.ScreenName}", LogChannel.Debug);
        Guarded(screen.OnOpen);
        if (GetPage(screen.ScreenName) is { } page) AddToOpens(page);
    }

    private void CloseScreen(IUiScreen screen)
    {
        PageClosed.Raise(new(screen.ScreenName, false));
        Guarded(screen.OnClose);
    }

    /// <summary>Counts anew what can be seen, however it was shown.</summary>
    private void FindOpened()
    {
        opened.Clear();
        opened.AddRange(pages.Where(p => p.Panel.Object.IsActive));
    }

    private void AddToOpens(UiPage page)
    {
        if (!opened.Contains(page)) opened.Add(page);
    }
}
