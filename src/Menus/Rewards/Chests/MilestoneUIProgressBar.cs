using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Rewards;

/// <summary>
/// Progress bar for the number of chests of one type that the player has bought. Each milestone on the bar gives a reward. Milestones are
/// evenly spaced, even if the required numbers of chests aren't.
/// </summary>
internal sealed class MilestoneUIProgressBar : UIScript
{
    public const float Width = 452, Height = UIStateToggle.Size;

    private const float BarHeight = 20, GoalInset = 20, TextSize = 23;

    /// <summary>Pause before the bar moves, and again before the player receives a reward, in seconds.</summary>
    private const float PauseSeconds = 0.8f;

    private readonly PageMaker make;
    private readonly UIProgressWidth bar;
    private readonly Label label;
    private readonly List<UIStateToggle> goals = [];
    private ChestSettings chest = null!;

    /// <summary>Number of bought chests that the label currently shows.</summary>
    private int shownProgress;

    private MilestoneUIProgressBar(PageMaker make, UIProgressWidth bar, Label label) => (this.make, this.bar, this.label) = (make, bar, label);

    /// <summary>
    /// Creates the bar. The label must come from <see cref="BuildLabel"/>. It shows the progress until the final milestone has been
    /// reached.
    /// </summary>
    public static MilestoneUIProgressBar Build(PageMaker make, RectTransform parent, Label label)
    {
        var place = new SceneObject("Milestones", parent).Rect;
        place.SizeDelta = new(Width, Height);
        var bar = make.Paper.Bar(place);
        ((RectTransform)bar.Rect.Parent!).Place(0, (Height - BarHeight) / 2, Width, BarHeight);
        return place.Object.Add(new MilestoneUIProgressBar(make, bar.Object.Add<UIProgressWidth>(), label));
    }

    public void Init(ChestSettings chest)
    {
        this.chest = chest;
        bar.Object.Get<PaperBar>()!.StripColor = Rarity.Colors[GamePictures.RarityOf(chest.Type)];
        var all = chest.Milestones.IsEnabled ? chest.Milestones.Goals : [];

        while (goals.Count < all.Count) goals.Add(Templates.Build(() => UIStateToggle.Build(make, Object.Rect)));
        for (int i = 0; i < goals.Count; i++)
        {
            goals[i].Object.SetActive(i < all.Count);
            if (i >= all.Count) continue;
            goals[i].SetText(NumberFormatHelper.Format(all[i].Goal));
            goals[i].SetRarityColor(all[i].RewardRarityType);
            goals[i].Object.Rect.Anchor(0, 0.5f).AnchoredPosition = new(Width * (i + 1) / all.Count - GoalInset, 0);
        }
        UpdateVisual();
    }

    /// <summary>Updates the bar to the player's current progress.</summary>
    public void UpdateVisual() => UpdateVisual(ChestProfile.GetReceivedGoals(chest.Type), ChestProfile.GetMilestoneProgress(chest.Type));

    /// <summary>Immediately updates the bar to the given progress.</summary>
    /// <param name="receivedGoals">Number of milestones whose rewards the player has received.</param>
    /// <param name="progress">Number of chests of this type that the player has bought.</param>
    public void UpdateVisual(int receivedGoals, int progress)
    {
        StopAllRoutines();
        if (!chest.Milestones.IsEnabled) return;

        label.Alpha = progress < chest.Milestones.GetTotalGoal() ? 1 : 0;
        int achieved = chest.Milestones.GetAchievedMilestones(progress);
        for (int i = 0; i < chest.Milestones.Goals.Count; i++)
        {
            var stateWhenAchieved = i < receivedGoals ? GoalState.Taken : GoalState.Reached;
            goals[i].SetState(i < achieved ? stateWhenAchieved : GoalState.NotReached);
        }
        bar.SetFillAmount(GetFillAmount(progress));
        ShowNumber(progress);
    }

    /// <summary>
    /// Animates the bar to the player's current progress. Then gives the player the rewards of all newly reached milestones, one after
    /// another.
    /// </summary>
    /// <param name="duration">Duration of the animation, in seconds.</param>
    /// <param name="onEnd">Called when the player has received all rewards, even if there were none.</param>
    public void UpdateVisualAnimated(float duration, Action onEnd) => RunDelayed(PauseSeconds, () =>
    {
        int progress = ChestProfile.GetMilestoneProgress(chest.Type);
        Object.Tween(shownProgress, progress, duration, now => ShowNumber((int)MathF.Round(now)));
        bar.AnimateToAmount(GetFillAmount(progress), duration, () =>
        {
            UpdateVisual();
            if (chest.HasMilestoneReward()) SoundManager.PlaySound("MilestoneAchieved");
            RunDelayed(PauseSeconds, () => TryClaimReward(onEnd));
        });
    });

    /// <summary>
    /// Gives the player the next milestone reward that is due, and shows it in a popup. When the popup closes, continues with the next
    /// reward.
    /// </summary>
    /// <param name="onEnd">Called when no more rewards are due.</param>
    public void TryClaimReward(Action? onEnd = null)
    {
        GrantedReward? reward = null;
        while (reward is null && chest.HasMilestoneReward()) reward = chest.TakeMilestoneReward();
        UIManager.SetRaycasterEnabled(true);
        UpdateVisual();
        if (reward is null) onEnd?.Invoke();
        else ReceiveRewardPopup.ShowRewards([reward], () => RunNextFrame(() => TryClaimReward(onEnd)), ReceiveRewardMode.ChestMilestone);
    }

    /// <summary>Shows or hides the bar and its label.</summary>
    public void SetVisible(bool visible)
    {
        Object.SetActive(visible);
        label.Object.SetActive(visible);
    }

    /// <summary>Returns the filled fraction of the bar, from 0 to 1, for the given number of bought chests.</summary>
    public float GetFillAmount(int progress)
    {
        var all = chest.Milestones.Goals;
        int achieved = chest.Milestones.GetAchievedMilestones(progress);
        if (achieved >= all.Count) return 1;
        int from = achieved == 0 ? 0 : all[achieved - 1].Goal;
        return (achieved + Math.Clamp((progress - from) / (float)(all[achieved].Goal - from), 0, 1)) / all.Count;
    }

    private void ShowNumber(int progress)
    {
        shownProgress = progress;
        label.Text = $"{NumberFormatHelper.Format(progress)} / {NumberFormatHelper.Format(chest.Milestones.GetTotalGoal())}";
    }

    /// <summary>Creates the label that shows the progress. Separate from the bar, so that each page can place it differently.</summary>
    public static Label BuildLabel(PageMaker make, RectTransform parent)
    {
        var label = make.Paper.Text(parent, "", TextSize, make.World.Tone(6), heavy: false, align: SKTextAlign.Right);
        label.Wraps = false;
        return label;
    }
}
