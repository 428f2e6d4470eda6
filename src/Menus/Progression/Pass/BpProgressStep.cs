using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Progression;

/// <summary>A level on the road of the season: its stone with the number, what it brings to all above it, and what the pass brings below.</summary>
internal sealed class BpProgressStep : UIScript
{
    /// <summary>From one to the next.</summary>
    public const float Width = 220;

    /// <summary>Upper edges of the cards, from the middle of the road down.</summary>
    public const float Above = -388, Below = 78;

    private const float StoneSize = 76, TurnSeconds = 0.5f;

    private readonly BpRewardItemPanel? basic;
    private readonly BpPremiumRewardItemPanel premium;
    private readonly BpSeasonProfile season;
    private readonly int level;
    private readonly Painting? stone;
    private bool isReached;

    private BpProgressStep(BpRewardItemPanel? basic, BpPremiumRewardItemPanel premium, int level, BpSeasonProfile season, Painting? stone) =>
        (this.basic, this.premium, this.level, this.season, this.stone) = (basic, premium, level, season, stone);

    public BpRewardItemPanel? Basic => basic;

    public BpPremiumRewardItemPanel Premium => premium;

    public bool HasReward => basic?.GetState() == BpRewardState.Achieved || premium.GetState() == BpRewardState.Achieved;

    /// <param name="place">In the middle of the road, of no size.</param>
    public static BpProgressStep Build(PageMaker make, RectTransform place, IRewardItem basic, IRewardItem premium, int level, BpSeasonProfile season)
    {
        BpProgressStep? step = null;
        var stone = make.Paper.Paint(place, "Stone", () => step!.isReached, static (p, s, lit) =>
        {
            var at = P(s.X / 2, s.Y / 2);
            float r = s.X / 2;
            CardParts.Card(p, Poly(8, at + P(-r, 0), at + P(0, -r), at + P(r, 0), at + P(0, r)), lit ? Style.GoldDark : p.World.Tone(4), 4, lit ? Style.Gold : p.World.Tone(2.6f));
        }, "season stone", overhang: 30);
        stone.Rect.SizeDelta = new(StoneSize);
        var number = make.Paper.Text(place, NumberFormatHelper.Format(level), align: SKTextAlign.Center);
        number.Wraps = false;
        number.Rect.SizeDelta = new(StoneSize, 40);
        return step = place.Object.Add(new BpProgressStep(
            BpRewardItemPanel.Build(make, AddCard(place, "Basic", Above), basic, level, season),
            BpPremiumRewardItemPanel.Build(make, AddCard(place, "Premium", Below), premium, level, season), level, season, stone));
    }

    /// <summary>Before the first level: only for owners of the premium pass.</summary>
    public static BpProgressStep BuildBonus(PageMaker make, RectTransform place, IRewardItem premium, int level, BpSeasonProfile season) =>
        place.Object.Add(new BpProgressStep(null, BpPremiumRewardItemPanel.Build(make, AddCard(place, "Premium", Below), premium, level, season), level, season, null));

    /// <summary>Whether something lies over its cards; keys reach them anyway.</summary>
    public void SetCovered(bool covered)
    {
        basic?.SetCovered(covered);
        premium.SetCovered(covered);
    }

    public void UpdateState(bool animate)
    {
        isReached = level <= season.Level;
        basic?.SetState(basic.GetState(), animate);
        premium.SetState(premium.GetState(), animate);
    }

    /// <summary>The player has come by, or stays here.</summary>
    public void PlayLevelUpEffect(bool mid)
    {
        if (stone is null) return;
        stone.Transform.LocalAngle = 0;
        stone.Transform.TurnTo(mid ? 90 : 360, TurnSeconds, onEnd: () => stone.Transform.LocalAngle = 0);
    }

    public void Prepare()
    {
        basic?.Prepare();
        premium.Prepare();
    }

    private static RectTransform AddCard(RectTransform place, string name, float top)
    {
        var card = new SceneObject(name, place).Rect;
        card.Pivot = new(0.5f, 1);
        card.AnchoredPosition = new(0, -top);
        card.SizeDelta = new(BpRewardItemVisual.Width, BpRewardItemVisual.Height);
        return card;
    }
}
