using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>
/// Switches between seasons on the battle pass page: the current one, and earlier ones with unclaimed rewards. Each season has its own
/// header and reward map, which are recreated when a season starts or ends.
/// </summary>
internal sealed class BpSeasonNavigation : UIScript
{
    /// <summary>
    /// Value of <see cref="selectedIndex"/> for the current season. Past seasons have indices from 0, starting with the latest.
    /// </summary>
    private const int CurrentIndex = -1;

    private readonly RectTransform rewards, quests, headers;
    private readonly List<View> previous = [];
    private View? current;
    private int selectedIndex = CurrentIndex;
    private bool isStale = true;

    private BpSeasonNavigation(RectTransform rewards, RectTransform quests, RectTransform headers) =>
        (this.rewards, this.quests, this.headers) = (rewards, quests, headers);

    /// <summary>Header of the current season, or null between seasons.</summary>
    public BpHeaderPanel? CurrentHeader => current?.Header;

    /// <summary>Reward map of the current season, or null between seasons.</summary>
    public BpRewardMap? CurrentRewardMap => current?.Map;

    /// <summary>
    /// Whether the displayed seasons match the profile. False after a season has started or ended, or another profile has been loaded.
    /// </summary>
    private bool IsUpToDate => !isStale
        && current?.Season == BattlePassProfile.Profile.CurrentSeason
        && previous.Select(static view => view.Season).SequenceEqual(GetPastSeasons());

    private View? SelectedView => selectedIndex == CurrentIndex ? current : previous[selectedIndex];

    public static BpSeasonNavigation Build(RectTransform page)
    {
        var rewards = new SceneObject("Rewards", page).Rect.Stretch(top: BpHeaderPanel.Height);
        var quests = new SceneObject("Quests", page).Rect.Stretch(top: BpHeaderPanel.Height);
        var headers = new SceneObject("Headers", page).Rect.Stretch();
        return page.Object.Add(new BpSeasonNavigation(rewards, quests, headers));
    }

    /// <summary>
    /// Shows the rewards of the current season or, between seasons, of the latest one. Updates the page first if the seasons have changed.
    /// </summary>
    public void Init()
    {
        if (!IsUpToDate) Rebuild();
        ShowTab(0);
        CurrentHeader?.SetTabsVisible(true);
        ShowSeason(current is null ? 0 : CurrentIndex);
    }

    /// <summary>Shows a tab of the page: 0 for the rewards, 1 for the quests.</summary>
    public void ShowTab(int index)
    {
        rewards.Object.SetActive(index == 0);
        quests.Object.SetActive(index == 1);
    }

    /// <summary>Shows the quests of the current season. Does nothing between seasons.</summary>
    public void ShowQuests()
    {
        if (CurrentHeader is not { } header) return;
        header.Tabs.SetTabImmediately(1);
        ShowTab(1);
    }

    /// <summary>Shows the next older season. After the oldest, starts again with the newest.</summary>
    public void OnClick_ChangeSeason()
    {
        int next = selectedIndex + 1;
        if (next >= previous.Count) next = current is null ? 0 : CurrentIndex;
        ShowTab(0);
        CurrentHeader?.SetTabsVisible(next == CurrentIndex);
        ShowSeason(next);
    }

    protected override void OnCreated()
    {
        Listen(() => BattlePassManager.SeasonStarted += OnSeasonsChanged, () => BattlePassManager.SeasonStarted -= OnSeasonsChanged);
        Listen(() => BattlePassManager.SeasonEnded += OnSeasonsChanged, () => BattlePassManager.SeasonEnded -= OnSeasonsChanged);
        Listen(() => BattlePassManager.Initialized += OnSeasonsChanged, () => BattlePassManager.Initialized -= OnSeasonsChanged);
    }

    /// <summary>Returns the past seasons with unclaimed rewards, latest first.</summary>
    private static IEnumerable<BpSeasonProfile> GetPastSeasons() =>
        BattlePassProfile.Profile.GetPastSeasons().OrderByDescending(static season => season.StartTimeID);

    private void OnSeasonsChanged()
    {
        isStale = true;
        if (Object.IsActive) Init();
    }

    private void Rebuild()
    {
        isStale = false;
        foreach (var view in previous.Append(current).OfType<View>())
        {
            view.Header.Object.Destroy();
            view.Map.Object.Destroy();
        }
        foreach (var page in quests.Children.ToArray()) page.Object.Destroy();

        var profile = BattlePassProfile.Profile;
        BpSeasonProfile[] past = [.. GetPastSeasons()];
        bool isActive = BattlePassManager.IsSeasonActive;
        bool canChange = past.Length > (isActive ? 0 : 1);
        current = isActive ? CreateView(profile.CurrentSeason!, isPrevious: false, past.Length > 0, "lbl_season_previous") : null;

        previous.Clear();
        for (int i = 0; i < past.Length; i++)
        {
            bool isCurrentNext = isActive && i == past.Length - 1;
            previous.Add(CreateView(past[i], isPrevious: true, canChange, isCurrentNext ? "lbl_season_current" : "lbl_season_previous"));
        }
    }

    private View CreateView(BpSeasonProfile season, bool isPrevious, bool canChange, string changeKey)
    {
        var settings = season.Settings!;
        var make = new PageMaker(SeasonWorlds.GetWorld(settings));
        var header = Templates.Create(settings.HeaderPanel, headers)!.Get<BpHeaderPanel>()!;
        header.Init(settings.NameKey, isPrevious, isPrevious ? null : this);
        var map = Templates.Build(() => BpRewardMap.Build(make, rewards, season, settings, isPrevious, changeKey));
        map.ChangeSeason.Object.SetActive(canChange);
        map.ChangeSeason.Clicked += OnClick_ChangeSeason;
        if (!isPrevious) Templates.Build(() => BuildQuests(make, header));
        return new(season, header, map, make.World);
    }

    /// <summary>Creates the quests tab. Experience that the player earns there flies to the header.</summary>
    private BpQuestsMap BuildQuests(PageMaker make, BpHeaderPanel header)
    {
        var page = new SceneObject("Page", quests).Rect.Stretch();
        make.Paper.Paint(page, "Night", static (p, s) =>
        {
            p.Fill(p.World.Tone(7), Shape.Box(0, 0, s.X, s.Y));
            for (int i = 2; i >= 0; i--) Daybreak.DrawSheet(p, s.X * (0.22f + i * 0.32f), 6.45f + i * 0.18f, i + 3, s.Y);
            p.Grain();
        }, "season quests", overhang: 0).Rect.Stretch();
        var map = BpQuestsMap.Build(make, page);
        map.ExperienceEarned += header.FlyExp;
        return map;
    }

    private void ShowSeason(int index)
    {
        selectedIndex = previous.Count == 0 ? CurrentIndex : index;
        foreach (var view in previous.Append(current).OfType<View>())
        {
            view.Header.Object.SetActive(view == SelectedView);
            view.Map.Object.SetActive(view == SelectedView);
        }
        if (SelectedView is not { } shown) return;
        UIManager.I.World = shown.World;
        EventSystem.Current.FirstSelected = shown.Map.GetFirstSelected().Object;
    }

    private sealed record View(BpSeasonProfile Season, BpHeaderPanel Header, BpRewardMap Map, PaperWorld World);
}
