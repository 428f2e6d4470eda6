using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>A reward of the season that everybody gets. Pressed, it is taken if it can be, and explained otherwise.</summary>
internal class BpRewardItemPanel : UIScript
{
    private const float ComeSeconds = 0.25f, Below = 24;

    private readonly BpRewardItemVisual visual;
    private readonly IRewardItem laidDown;
    private readonly int baseAmount;
    private readonly float top;

    protected BpRewardItemPanel(BpRewardItemVisual visual, IRewardItem reward, int level, BpSeasonProfile season)
    {
        (this.visual, laidDown, baseAmount, Level, Season) = (visual, reward, reward.Count, level, season);
        top = visual.Rect.AnchoredPosition.Y;
        visual.Button.Clicked += OnClick;
        ShowAmount();
    }

    /// <summary>Wants to be explained; tells by which side of the card.</summary>
    public event Action<BpRewardItemPanel, TooltipDirection>? TooltipRequested;

    /// <summary>It needs a pass that the player doesn't have, and there is no more to tell.</summary>
    public event Action<BpRewardItemPanel>? LockedRewardClicked;

    public IRewardItem Reward => laidDown.GetUseful();

    /// <summary>It is worth a look from all sides, also before the player has the pass.</summary>
    public bool HasInfoPopup => Reward.RewardKind is RewardType.Customize or RewardType.Emoji or RewardType.Arrow;

    /// <summary>Below 0 for what only the premium pass has.</summary>
    public int Level { get; }

    public BpRewardState State => visual.State;

    public Button Button => visual.Button;

    protected BpSeasonProfile Season { get; }

    protected virtual TooltipDirection TooltipSide => TooltipDirection.Bottom;

    public static BpRewardItemPanel Build(PageMaker make, RectTransform place, IRewardItem reward, int level, BpSeasonProfile season) =>
        place.Object.Add(new BpRewardItemPanel(AddVisual(make, place, isPremium: false), reward, level, season));

    /// <summary>Paints it before it comes into sight.</summary>
    public void Prepare() => visual.Prepare();

    public void SetCovered(bool covered) => visual.IsCovered = covered;

    /// <param name="animate">If it has changed, its card comes anew.</param>
    public void SetState(BpRewardState state, bool animate)
    {
        bool comes = animate && state != visual.State;
        (visual.State, visual.IsOwned) = (state, Reward.GetDuplicateReward() is not null);
        if (!comes) return;
        var rect = visual.Rect;
        rect.AnchoredPosition = new(rect.AnchoredPosition.X, top - Below);
        rect.MoveTo(new(rect.AnchoredPosition.X, top), ComeSeconds);
    }

    /// <summary>Marks it as taken, in the step that gives it.</summary>
    protected virtual void SetReceived() => Season.SetBasicRewardReceived(Level);

    protected static BpRewardItemVisual AddVisual(PageMaker make, RectTransform place, bool isPremium)
    {
        var button = place.Object.Add<Button>();
        place.Object.Add<ClickSound>();
        return place.Object.Add(new BpRewardItemVisual(make.World, isPremium, Localization.Get("lbl_take")) { Button = button });
    }

    /// <summary>Since the page was last seen the player may have improved something for the last time.</summary>
    protected override void OnEnabled() => ShowAmount();

    protected override void OnCreated() => Listen(() => ProfileManager.ArenaOpened += OnArenaOpened, () => ProfileManager.ArenaOpened -= OnArenaOpened);

    private void OnArenaOpened(int _) => ShowAmount();

    /// <summary>Who has come far gets more coins.</summary>
    private void ShowAmount()
    {
        if (laidDown is ResourceRewardData { Item: ResourceType.Coins } && Season.Settings is { } settings)
            laidDown.SetCount(baseAmount * settings.GetCoinsMultiplyForArena(ProfileManager.Profile.OpenedArenas.Max()));
        visual.Setup(Reward);
    }

    private void OnClick()
    {
        if (State == BpRewardState.Achieved) Take();
        else if (Season.IsPastSeason()) return;
        else if (State == BpRewardState.NotPurchased && !HasInfoPopup) LockedRewardClicked?.Invoke(this);
        else TooltipRequested?.Invoke(this, TooltipSide);
    }

    /// <summary>Given, marked and saved in one step; then shown. The map follows when the player has seen it.</summary>
    private void Take()
    {
        if (GetState() != BpRewardState.Achieved) return;               // pressed again before the map has followed
        ReceiveRewardPopup.ShowReward(Reward, extraReward: Season.Settings?.GetExtraReward(Reward), pay: SetReceived);
    }

    /// <summary>What the profile says.</summary>
    public virtual BpRewardState GetState() => Season.GetBasicRewardState(Level);
}
