using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Ui;

namespace Kelthorn.Progression;

/// <summary>
/// Card for the repeatable reward at the end of a battle pass season. The player earns it for each level beyond the last regular one. A
/// badge shows the number of unclaimed rewards.
/// </summary>
internal sealed class BpFinalRewardItemPanel : BpRewardItemPanel
{
    private readonly PaperBadge badge;

    private BpFinalRewardItemPanel(BpRewardItemVisual visual, PaperBadge badge, IRewardItem reward, int level, BpSeasonProfile season)
        : base(visual, reward, level, season) => this.badge = badge;

    public static new BpFinalRewardItemPanel Build(PageMaker make, RectTransform place, IRewardItem reward, int level, BpSeasonProfile season)
    {
        var visual = AddVisual(make, place, isPremium: false);
        return place.Object.Add(new BpFinalRewardItemPanel(visual, make.Paper.Badge(place, isHighlighted: true), reward, level, season));
    }

    public override BpRewardState GetState()
    {
        if (Season.Level < Level) return BpRewardState.NotAchieved;
        return Season.GetNotReceivedFinalRewards(Level) > 0 ? BpRewardState.Achieved : BpRewardState.Received;
    }

    public void Refresh(bool animate)
    {
        SetState(GetState(), animate);
        badge.Show(State == BpRewardState.Achieved ? Season.GetNotReceivedFinalRewards(Level) : 0);
    }

    protected override void SetReceived() => Season.AddFinalRewardReceived();
}
