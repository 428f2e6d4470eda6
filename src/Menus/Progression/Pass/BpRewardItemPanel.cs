using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>
/// Card for a season reward that all players can get. Clicking it claims the reward if possible, and explains it otherwise.
/// </summary>
internal class BpRewardItemPanel : UIScript
{
    private const float SlideSeconds = 0.25f;

    /// <summary>How far a card slides up into position after its state has changed, in canvas units.</summary>
    private const float SlideDistance = 24;

    private readonly BpRewardItemVisual visual;
    private readonly IRewardItem configuredReward;
    private readonly int baseAmount;
    private readonly float cardY;

    protected BpRewardItemPanel(BpRewardItemVisual visual, IRewardItem reward, int level, BpSeasonProfile season)
    {
        (this.visual, configuredReward, baseAmount, Level, Season) = (visual, reward, reward.Count, level, season);
        cardY = visual.Rect.AnchoredPosition.Y;
        visual.Button.Clicked += OnClick;
        UpdateReward();
    }

    /// <summary>
    /// Raised when the player clicks a reward to learn more about it. The direction is the side of the tooltip that points at the card.
    /// </summary>
    public event Action<BpRewardItemPanel, TooltipDirection>? TooltipRequested;

    /// <summary>
    /// Raised when the player clicks a reward that requires a pass they don't own. Not raised if the reward has an info popup.
    /// </summary>
    public event Action<BpRewardItemPanel>? LockedRewardClicked;

    /// <summary>
    /// The reward that the player would receive now. Upgrade cards that the player no longer needs are replaced with coins.
    /// </summary>
    public IRewardItem Reward => configuredReward.GetUsefulReward();

    /// <summary>Whether the reward has a popup with a preview, which players can open even without the required pass.</summary>
    public bool HasInfoPopup => Reward.RewardKind is RewardType.Customize or RewardType.Emoji or RewardType.Arrow;

    /// <summary>Season level that unlocks the reward. Bonuses of the premium pass have negative levels.</summary>
    public int Level { get; }

    /// <summary>The displayed state. It can lag behind <see cref="GetState"/>.</summary>
    public BpRewardState State => visual.State;

    public Button Button => visual.Button;

    protected BpSeasonProfile Season { get; }

    protected virtual TooltipDirection TooltipSide => TooltipDirection.Bottom;

    public static BpRewardItemPanel Build(PageMaker make, RectTransform place, IRewardItem reward, int level, BpSeasonProfile season) =>
        place.Object.Add(new BpRewardItemPanel(AddVisual(make, place, isPremium: false), reward, level, season));

    /// <summary>Starts painting the card, so it is ready when it scrolls into view.</summary>
    public void Prepare() => visual.Prepare();

    /// <summary>Sets whether this card is hidden behind one of the page's fixed cards. Covered cards aren't drawn.</summary>
    public void SetCovered(bool covered) => visual.IsCovered = covered;

    /// <summary>Changes the displayed state.</summary>
    /// <param name="state">The new state.</param>
    /// <param name="animate">Whether the card slides in if the state has changed.</param>
    public void SetState(BpRewardState state, bool animate)
    {
        bool slidesIn = animate && state != visual.State;
        visual.State = state;
        visual.IsOwned = Reward.GetDuplicateReward() is not null;
        if (!slidesIn) return;

        var rect = visual.Rect;
        rect.AnchoredPosition = new(rect.AnchoredPosition.X, cardY - SlideDistance);
        rect.MoveTo(new(rect.AnchoredPosition.X, cardY), SlideSeconds);
    }

    /// <summary>Marks the reward as claimed. Called while the reward is being granted, so both changes are saved together.</summary>
    protected virtual void SetReceived() => Season.SetBasicRewardReceived(Level);

    protected static BpRewardItemVisual AddVisual(PageMaker make, RectTransform place, bool isPremium)
    {
        var button = place.Object.Add<Button>();
        place.Object.Add<ClickSound>();
        return place.Object.Add(new BpRewardItemVisual(make.World, isPremium, Localization.Get("lbl_take")) { Button = button });
    }

    /// <summary>Updates the reward, because the player may no longer need the upgrade cards shown before.</summary>
    protected override void OnEnabled() => UpdateReward();

    protected override void OnCreated() => Listen(() => ProfileManager.ArenaOpened += OnArenaOpened, () => ProfileManager.ArenaOpened -= OnArenaOpened);

    private void OnArenaOpened(int _) => UpdateReward();

    /// <summary>Updates the displayed reward. The amount of coins depends on the player's highest arena.</summary>
    private void UpdateReward()
    {
        if (configuredReward is ResourceRewardData { Item: ResourceType.Coins } && Season.Settings is { } settings)
            configuredReward.SetCount(baseAmount * settings.GetCoinsMultiplyForArena(ProfileManager.Profile.OpenedArenas.Max()));
        visual.Setup(Reward);
    }

    private void OnClick()
    {
        if (State == BpRewardState.Achieved) Claim();
        else if (Season.IsPastSeason()) return;
        else if (State == BpRewardState.NotPurchased && !HasInfoPopup) LockedRewardClicked?.Invoke(this);
        else TooltipRequested?.Invoke(this, TooltipSide);
    }

    /// <summary>Grants the reward, marks it as claimed and shows it in a popup. The card changes after the popup has closed.</summary>
    private void Claim()
    {
        if (GetState() != BpRewardState.Achieved) return;   // clicked again before the card changed
        ReceiveRewardPopup.ShowReward(Reward, extraReward: Season.Settings?.GetExtraReward(Reward), pay: SetReceived);
    }

    /// <summary>Returns the current state according to the profile.</summary>
    public virtual BpRewardState GetState() => Season.GetBasicRewardState(Level);
}
