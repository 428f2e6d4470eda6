using Kelthorn.Engine;
using Kelthorn.Rewards;
using Kelthorn.Ui;

namespace Kelthorn.Progression;

/// <summary>Card for a season reward that requires the battle pass, or for a bonus reward that requires the premium pass.</summary>
internal sealed class BpPremiumRewardItemPanel : BpRewardItemPanel
{
    private BpPremiumRewardItemPanel(BpRewardItemVisual visual, IRewardItem reward, int level, BpSeasonProfile season)
        : base(visual, reward, level, season) { }

    protected override TooltipDirection TooltipSide => TooltipDirection.Top;

    public static new BpPremiumRewardItemPanel Build(PageMaker make, RectTransform place, IRewardItem reward, int level, BpSeasonProfile season) =>
        place.Object.Add(new BpPremiumRewardItemPanel(AddVisual(make, place, isPremium: true), reward, level, season));

    public override BpRewardState GetState() => Season.GetPremiumRewardState(Level);

    protected override void SetReceived() => Season.SetPremiumRewardReceived(Level);
}
