using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Rewards;

/// <summary>How many chests of a kind were bought; a reward waits at each goal. The bar reaches a goal exactly when it is met.</summary>
internal sealed class MilestoneUIProgressBar : UIScript
{
    public const float Width = 452, Height = UIStateToggle.Size;

    private const float BarHeight = 20, GoalInset = 20, TextSize = 23, Delay = 0.8f;

    private readonly PageMaker make;
    private readonly UIProgressWidth bar;
    private readonly Label label;
    private readonly List<UIStateToggle> goals = [];
    private ChestSettings chest = null!;
    private int shown;

    private MilestoneUIProgressBar(PageMaker make, UIProgressWidth bar, Label label) => (this.make, this.bar, this.label) = (make, bar, label);

    /// <param name="label">Shows the number, as long as there is a goal ahead.</param>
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
        bar.Object.Get<PaperBar>()!.Strip = Rarity.Colors[GamePictures.RarityOf(chest.Type)];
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

    /// <summary>As the player's profile has it.</summary>
    public void UpdateVisual() => UpdateVisual(ChestProfile.GetReceivedGoals(chest.Type), ChestProfile.GetMilestoneProgress(chest.Type));

    /// <param name="progress">Chests that were bought.</param>
    public void UpdateVisual(int receivedGoals, int progress)
    {
        StopAllRoutines();
        if (!chest.Milestones.IsEnabled) return;
        label.Alpha = progress < chest.Milestones.GetTotalGoal() ? 1 : 0;
        int achieved = chest.Milestones.GetAchievedMilestones(progress);
        for (int i = 0; i < chest.Milestones.Goals.Count; i++)
            goals[i].SetState(i >= achieved ? GoalState.NotReached : i < receivedGoals ? GoalState.Taken : GoalState.Reached);
        bar.SetFillAmount(GetFillAmount(progress));
        ShowNumber(progress);
    }

    /// <summary>From what is shown to what the player has now. Then he gets the rewards of the goals that this has reached, one after another.</summary>
    /// <param name="onEnd">He has them all.</param>
    public void UpdateVisualAnimated(float duration, Action onEnd) => RunDelayed(Delay, () =>
    {
        int progress = ChestProfile.GetMilestoneProgress(chest.Type);
        Object.Tween(shown, progress, duration, now => ShowNumber((int)MathF.Round(now)));
        bar.AnimateToAmount(GetFillAmount(progress), duration, () =>
        {
            UpdateVisual();
            if (chest.HasMilestoneReward()) SoundManager.PlaySound("MilestoneAchieved");
            RunDelayed(Delay, () => TryClaimReward(onEnd));
        });
    });

    /// <summary>Gives and shows the reward of the next goal that was reached, and then those of the others.</summary>
    /// <param name="onEnd">There is none left.</param>
    public void TryClaimReward(Action? onEnd = null)
    {
        GrantedReward? reward = null;
        while (reward is null && chest.HasMilestoneReward()) reward = chest.TakeMilestoneReward();
        UIManager.SetRaycasterEnabled(true);
        UpdateVisual();
        if (reward is null) onEnd?.Invoke();
        else ReceiveRewardPopup.ShowRewards([reward], () => RunNextFrame(() => TryClaimReward(onEnd)), ReceiveRewardMode.ChestMilestone);
    }

    /// <summary>With its number.</summary>
    public void SetVisible(bool visible)
    {
        Object.SetActive(visible);
        label.Object.SetActive(visible);
    }

    /// <summary>0 to 1; even between two goals.</summary>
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
        shown = progress;
        label.Text = $"{NumberFormatHelper.Format(progress)} / {NumberFormatHelper.Format(chest.Milestones.GetTotalGoal())}";
    }

    /// <summary>The number that belongs to a bar.</summary>
    public static Label BuildLabel(PageMaker make, RectTransform parent)
    {
        var label = make.Paper.Text(parent, "", TextSize, make.World.Tone(6), heavy: false, align: SKTextAlign.Right);
        label.Wraps = false;
        return label;
    }
}
