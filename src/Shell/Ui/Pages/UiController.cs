using Kelthorn.Engine;
using Kelthorn.Ui;
using Morvek.Common;

namespace Tamsel.UI;

/// <summary>
/// Opens, closes and finds a scene's pages (screens and popups) by name. Popups are opened and closed individually, with <see cref="Open"/>
/// and <see cref="Close"/>. Screens are replaced as a group, with <see cref="ChangeScreen"/> and <see cref="BackScreen"/>.
/// </summary>
public sealed class UiController : Component
{
    /// <summary>Name of the matchmaking screen, which also shows the result of a duel.</summary>
    public const string VersusScreen = "VersusScreen";

    private const string BottomMainScreen = "BottomMainScreen";

    private static UiController? instance;

    private readonly List<UiPage> pages = [];
    private readonly List<UiPage> openPages = [];
    private readonly List<IReadOnlyList<IUiScreen>> previousScreens = [];
    private IReadOnlyList<IUiScreen> currentScreens = [];

    /// <summary>
    /// Raised when a page opens. Screens opened by <see cref="ChangeScreen"/> or <see cref="BackScreen"/> aren't visible yet at that point,
    /// but all other pages are.
    /// </summary>
    public static event Action<UiPageInfo>? PageOpened;

    /// <summary>
    /// Raised before a page is hidden, even if it wasn't open. Not raised for popups that are closed by a change of screens.
    /// </summary>
    public static event Action<UiPageInfo>? PageClosed;

    /// <summary>The current scene's controller, or null if the scene has no pages.</summary>
    public static UiController? Instance => instance.Alive();

    /// <summary>
    /// Whether <see cref="BackScreen"/> is reopening screens at the moment. In <see cref="IUiScreen.OnOpen"/>, this means that the player
    /// has come back to the screen.
    /// </summary>
    public static bool IsGoingBack { get; private set; }

    /// <summary>Registers a panel as a page. The name must be unique.</summary>
    public UiPage AddPage(string name, UiPanel panel, bool isPopup)
    {
        if (pages.Exists(p => p.Name == name))
            throw new ArgumentException($"A page named \"{name}\" already exists.", nameof(name));
        var page = new UiPage(this, name, panel, isPopup);
        pages.Add(page);
        return page;
    }

    public static UiPage? GetPage(string name) => Instance?.pages.Find(p => p.Name == name && p.Panel.IsAlive());

    /// <summary>Returns the panel of a page. Logs an error and returns null if there is no such page.</summary>
    public static UiPanel? GetPanel(string name) => Find(name)?.Panel;

    /// <summary>
    /// Returns a component of the page's panel, usually the page's own script. Logs an error and returns null if there is no such page.
    /// </summary>
    public static T? GetPanel<T>(string name) where T : class => GetPanel(name)?.Object.Get<T>();

    /// <summary>Opens a page. A popup appears in front of all pages that are already open.</summary>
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
        Instance!.openPages.Remove(page);
        Instance.currentScreens = [.. Instance.currentScreens.Where(screen => screen.ScreenName != name)]; // BackScreen may have added the page
        page.Close();
    }

    /// <summary>Shows a page immediately, without an animation. Doesn't affect <see cref="IsPageShown"/>.</summary>
    public static void ActivatePage(string name)
    {
        if (Find(name) is not { } page) return;
        page.Panel.SetInteractable(true);
        page.Panel.Object.SetActive(true);
        PageOpened.Raise(new(name, page.IsPopup));
    }

    /// <summary>Sets whether a page receives pointer input. Passing true also makes <see cref="IsPageShown"/> return true.</summary>
    public static void SetInteractable(string name, bool on)
    {
        if (Find(name) is not { } page) return;
        if (on) Instance!.AddToOpens(page);
        page.Panel.SetInteractable(on);
    }

    /// <summary>
    /// Whether a page has been opened with <see cref="Open"/> and not closed since. For screens shown with <see cref="ChangeScreen"/>, use
    /// <see cref="IsPageShown"/> instead.
    /// </summary>
    public static bool IsPageOpen(string name) => GetPage(name) is { IsOpen: true };

    /// <summary>
    /// Whether a page has been opened or belongs to the current screens. Its panel can still be hidden, see <see cref="IsPageVisible"/>.
    /// </summary>
    public static bool IsPageShown(string name) =>
        Instance is { } controller && (controller.openPages.Exists(p => p.Name == name) || controller.currentScreens.Any(s => s.ScreenName == name));

    /// <summary>Whether a page is shown (see <see cref="IsPageShown"/>) and its panel is active.</summary>
    public static bool IsPageVisible(string name) => IsPageShown(name) && GetPanel(name) is { Object.IsActive: true };

    /// <summary>
    /// Whether any popup page is visible, including one that is closing. Doesn't include the popups of <see
    /// cref="OverlayPopupController"/>.
    /// </summary>
    public static bool HasPopup => Instance?.pages.Exists(static p => p.IsPopup && p.Panel.Object.IsActive) == true;

    /// <summary>
    /// The frontmost popup page, or null if none is visible. Doesn't include the popups of <see cref="OverlayPopupController"/>.
    /// </summary>
    public static UiPanel? TopPopup => Instance?.pages
        .Where(static p => p.IsPopup && p.Panel.Object.IsActive)
        .MaxBy(static p => p.Panel.Transform, Canvas.DrawingOrder)?.Panel;

    /// <summary>Replaces the current screens with the given ones, and closes all open popups immediately.</summary>
    public static void ChangeScreen(params IReadOnlyList<string> names) => Instance?.Change(names);

    /// <summary>Returns to the previous screens, or opens the home page if that would lead back to a finished duel.</summary>
    public static void BackScreen() => Instance?.GoBack();

    protected override void OnCreated() => instance = this;

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    private void Change(IReadOnlyList<string> names)
    {
        RefreshOpenPages();
        var leaving = new List<IUiScreen>();
        foreach (var page in openPages.ToArray())
        {
            if (page.Screen is { } screen) leaving.Add(screen);
            else page.CloseImmediately();
        }

        openPages.Clear();
        if (UIBlurBack.Exists) UIBlurBack.I.ForceHide();
        foreach (var screen in leaving) CloseScreen(screen);

        previousScreens.Add(leaving);
        currentScreens = [.. names.Select(FindScreen).OfType<IUiScreen>()];
        foreach (var screen in currentScreens) OpenScreen(screen, "Change to screen");
    }

    private void GoBack()
    {
        if (currentScreens.Count == 0 || previousScreens.Count == 0) return;
        var former = previousScreens[^1];
        previousScreens.RemoveAt(previousScreens.Count - 1);

        // Don't return to a duel that is over or to an empty page. Go to the home page instead.
        if (former.Count == 0 || former.Any(s => s.ScreenName == VersusScreen))
        {
            Change([BottomMainScreen]);
            return;
        }

        foreach (var screen in currentScreens) CloseScreen(screen);
        RefreshOpenPages();
        currentScreens = [.. former.Union(openPages.Select(p => p.Screen).OfType<IUiScreen>())];
        IsGoingBack = true;
        foreach (var screen in currentScreens) OpenScreen(screen, "Back to screen");
        IsGoingBack = false;
    }

    /// <summary>Returns the page with the given name. Logs an error and returns null if there is no such page.</summary>
    private static UiPage? Find(string name)
    {
        if (Instance is { } controller && !controller.pages.Exists(p => p.Name == name))
            Log.Exception(new ArgumentException($"There is no page named \"{name}\"."), controller);
        return GetPage(name);
    }

    private static IUiScreen? FindScreen(string name)
    {
        var screen = Find(name)?.Screen;
        if (screen is null) GameLogger.LogError("UIScreen not found", LogChannel.Debug);
        return screen;
    }

    private void OpenScreen(IUiScreen screen, string logPrefix)
    {
        PageOpened.Raise(new(screen.ScreenName, false));
        GameLogger.Log($"{logPrefix}: {screen.ScreenName}", LogChannel.Debug);
        RunGuarded(screen.OnOpen);
        if (GetPage(screen.ScreenName) is { } page) AddToOpens(page);
    }

    private void CloseScreen(IUiScreen screen)
    {
        PageClosed.Raise(new(screen.ScreenName, false));
        RunGuarded(screen.OnClose);
    }

    /// <summary>Rebuilds the list of open pages from the panels that are currently active.</summary>
    private void RefreshOpenPages()
    {
        openPages.Clear();
        openPages.AddRange(pages.Where(p => p.Panel.Object.IsActive));
    }

    private void AddToOpens(UiPage page)
    {
        if (!openPages.Contains(page)) openPages.Add(page);
    }
}
