using System.Numerics;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>
/// The top bar, which shows counters for the player's strength and currencies. <see cref="TopMainScreenSettings"/> defines which counters
/// each page has. On the home page, the bar also contains the player's level panel and the buttons for settings and quitting.
/// </summary>
public sealed class TopMainUI : SingleUIScript<TopMainUI>, IUiScreen
{
    public const string PageName = "TopMainScreen";

    /// <summary>Value for <see cref="SetTutorialStep"/> that shows the complete top bar.</summary>
    internal const int LastTutorialStep = 3;

    /// <summary>Lowest value for <see cref="SetTutorialStep"/> that shows the player's level panel.</summary>
    private const int LevelStep = 2;

    private readonly Parts parts;
    private readonly Dictionary<PaperWorld, Purse> purses = [];
    private Purse purse = null!;
    private int tutorialStep = LastTutorialStep;

    private TopMainUI(Parts parts)
    {
        this.parts = parts;
        parts.Settings.Clicked += OpenSettings;
        parts.Quit.Clicked += BottomMainUI.AskToQuit;
        AddStrengthTooltip(parts.Level.Strength);
    }

    public static event Action? Constructed;

    public string ScreenName => PageName;

    /// <summary>The strength display that is currently visible, either on the player's level panel or among the counters.</summary>
    public StrengthPanel StrengthPanel => purse.Strength.Object.ActiveSelf ? purse.Strength : parts.Level.Strength;

    /// <summary>
    /// Whether the currency counters have a plus button that opens the shop. False until the tutorial has introduced the complete top bar.
    /// </summary>
    internal bool LeadsToShop => tutorialStep >= LastTutorialStep;

    public static void Build(PageMaker make, UiController pages)
    {
        var page = PageMaker.Screen(pages, PageName);
        var level = PlayerLevelPanel.Build(make, page);
        level.Object.Rect.Place(Style.SideMargin, Style.TopMargin, PlayerLevelPanel.Width, PlayerLevelPanel.Height);

        var row = new SceneObject("Right", page).Rect;
        row.Pivot = Vector2.One;
        row.Anchor(1, 1).AnchoredPosition = new(-Style.SideMargin, -Style.TopMargin);
        row.SizeDelta = new(0, Style.MinTouchSize);
        row.Object.Add(new HorizontalLayout { Spacing = Purse.Gap, Alignment = new(1, 0.5f) });
        row.Object.Add(new SizeFitter { FitsWidth = true });

        var settings = AddButton(Icon.Gear);
        var quit = AddButton(Icon.Cross);
        settings.Object.Add(new UITooltipSpot
        {
            Content = TooltipContents.Key("lbl_tooltip_NotAuthenticated"),
            Direction = TooltipDirection.Top,
            TailPosition = 1, // keeps the tooltip clear of the buttons below
        });
        settings.Object.Add(new ConditionTooltipListener
        {
            Condition = TooltipCondition.NotAuthenticated, Screen = BottomMainUI.PageName, ResetScreen = SettingsPopup.PageName,
        });

        var strengthTooltip = page.Object.Add(new UITooltipSpot
        {
            Content = TooltipContents.Key("lbl_strength", "lbl_tooltip_strength"), Direction = TooltipDirection.Top,
        });
        page.Object.Add(new TopMainUI(new(level, strengthTooltip, row, settings, quit)));

        Button AddButton(Icon icon)
        {
            var button = make.Button(row, icon: icon);
            button.Rect.SizeDelta = new(Style.MinTouchSize);
            button.Object.Add<AlwaysPressable>();
            return button;
        }
    }

    public void OnOpen()
    {
        UiController.SetInteractable(PageName, true);
        Object.SetActive(true);
        RefreshValues();
    }

    public void OnClose() => Object.SetActive(false);

    /// <summary>Updates all displayed values from the profile.</summary>
    public void RefreshValues()
    {
        purse.Refresh();
        parts.Level.Strength.SetStrength(ProfileManager.Profile.PlayerStrength);
        if (Object.IsActive) RunNextFrame(ChangePanelResource);
    }

    /// <summary>Shows the counters and buttons that belong to the current page.</summary>
    public void ChangePanelResource()
    {
        var settings = SettingsProvider.GetTopMainScreenSettings();
        var config = settings.Configs.FirstOrDefault(static config => UiController.IsPageShown(config.NameScreen)) ?? settings.DefaultConfig;
        bool isHome = config == settings.DefaultConfig;
        purse.Show(config, isHomePage: isHome, LeadsToShop);
        parts.Settings.Object.SetActive(isHome);
        parts.Quit.Object.SetActive(isHome);
        parts.Level.Object.SetActive(isHome && tutorialStep >= LevelStep);
    }

    /// <summary>Shows only the parts of the top bar that the tutorial has introduced so far.</summary>
    /// <param name="step">
    /// 1 hides the player's level panel and the plus buttons that open the shop, 2 shows the panel, and 3 shows everything. This isn't the
    /// number of the current tutorial step.
    /// </param>
    public void SetTutorialStep(int step)
    {
        tutorialStep = step;
        ChangePanelResource();
    }

    protected override void Construct()
    {
        LifecycleLog.Trace(LifecycleStage.BeginInit, nameof(TopMainUI), nameof(Construct));
        ApplyWorld(UIManager.I.World);
        Constructed.Raise();
        LifecycleLog.Trace(LifecycleStage.EndInit, nameof(TopMainUI), nameof(Construct));
    }

    protected override void Dispose() { }

    protected override void OnStarted() => NetwrokStateManager.I.CheckConnection();

    protected override void OnEnabled()
    {
        ProfileManager.ResourcesOrLevelsChanged += RefreshValues;
        UiController.PageOpened += OnPageOpened;
        BattlePassManager.SeasonStarted += RefreshValues;
        BattlePassManager.SeasonEnded += RefreshValues;
        BattlePassManager.Initialized += RefreshValues;
        RefreshValues();
    }

    protected override void OnFrame()
    {
        // Some pages change their world while they are open.
        if (purse != purses.GetValueOrDefault(UIManager.I.World)) ApplyWorld(UIManager.I.World);
    }

    protected override void OnDisabled()
    {
        ProfileManager.ResourcesOrLevelsChanged -= RefreshValues;
        UiController.PageOpened -= OnPageOpened;
        BattlePassManager.SeasonStarted -= RefreshValues;
        BattlePassManager.SeasonEnded -= RefreshValues;
        BattlePassManager.Initialized -= RefreshValues;
    }

    private static void OpenSettings()
    {
        UiController.Open(SettingsPopup.PageName);
        AnalyticsAggregator.LogSettingsOpen(inMenu: true);
    }

    private void AddStrengthTooltip(StrengthPanel panel) =>
        panel.Clicked += () => UITooltipManager.I.ShowTooltip(parts.StrengthTooltip.Id, panel.TooltipRoot);

    /// <summary>Switches to the counters in the given world's colours, creating them on first use.</summary>
    private void ApplyWorld(PaperWorld world)
    {
        purse?.Object.SetActive(false);
        if (!purses.TryGetValue(world, out purse!))
        {
            purses[world] = purse = Templates.Build(() => Purse.Build(world, parts.Right));
            purse.Transform.SendToBack();
            AddStrengthTooltip(purse.Strength);
        }
        purse.Object.SetActive(true);
        purse.Refresh();
        ChangePanelResource();
    }

    private void OnPageOpened(UiPageInfo _) => RefreshValues();

    private sealed record Parts(PlayerLevelPanel Level, UITooltipSpot StrengthTooltip, RectTransform Right, Button Settings, Button Quit);
}
