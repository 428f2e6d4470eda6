using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Progression;

/// <summary>
/// A level on the battle pass progress bar: a stone with the level number, a reward above it for all players, and a reward below it for
/// owners of the battle pass.
/// </summary>
internal sealed class BpProgressStep : UIScript
{
    /// <summary>Distance between two levels, in canvas units.</summary>
    public const float Width = 220;

    /// <summary>
    /// Top edges of the reward cards above and below the progress bar, in canvas units from its centre line. Positive values are below the
    /// line.
    /// </summary>
    public const float UpperCardTop = -388, LowerCardTop = 78;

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

    /// <summary>Creates a level with both of its rewards.</summary>
    /// <param name="make">Factory for graphics in the season's style.</param>
    /// <param name="parent">Parent at the centre of the progress bar. Its size must be zero.</param>
    /// <param name="basic">Reward for all players.</param>
    /// <param name="premium">Reward for owners of the battle pass.</param>
    /// <param name="level">Season level, starting at 1.</param>
    /// <param name="season">The player's progress in the season.</param>
    public static BpProgressStep Build(PageMaker make, RectTransform parent, IRewardItem basic, IRewardItem premium, int level, BpSeasonProfile season)
    {
        BpProgressStep? step = null;
        var stone = make.Paper.Paint(parent, "Stone", () => step!.isReached, static (p, s, lit) =>
        {
            var at = P(s.X / 2, s.Y / 2);
            float r = s.X / 2;
            var shape = Poly(8, at + P(-r, 0), at + P(0, -r), at + P(r, 0), at + P(0, r));
            CardParts.Card(p, shape, lit ? Style.GoldDark : p.World.Tone(4), 4, lit ? Style.Gold : p.World.Tone(2.6f));
        }, "season stone", overhang: 30);
        stone.Rect.SizeDelta = new(StoneSize);

        var number = make.Paper.Text(parent, NumberFormatHelper.Format(level), align: SKTextAlign.Center);
        number.Wraps = false;
        number.Rect.SizeDelta = new(StoneSize, 40);

        return step = parent.Object.Add(new BpProgressStep(
            BpRewardItemPanel.Build(make, AddCard(parent, "Basic", UpperCardTop), basic, level, season),
            BpPremiumRewardItemPanel.Build(make, AddCard(parent, "Premium", LowerCardTop), premium, level, season),
            level,
            season,
            stone));
    }

    /// <summary>
    /// Creates a bonus reward for owners of the premium pass. Bonus rewards come before level 1 and have negative level numbers, which
    /// aren't displayed.
    /// </summary>
    public static BpProgressStep BuildBonus(PageMaker make, RectTransform parent, IRewardItem premium, int level, BpSeasonProfile season)
    {
        var card = BpPremiumRewardItemPanel.Build(make, AddCard(parent, "Premium", LowerCardTop), premium, level, season);
        return parent.Object.Add(new BpProgressStep(basic: null, card, level, season, stone: null));
    }

    /// <summary>
    /// Sets whether the page's fixed cards cover the rewards. Covered rewards aren't drawn, but can still be selected with the keyboard.
    /// </summary>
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

    /// <summary>Spins the stone with the level number when the player reaches or passes this level.</summary>
    /// <param name="isPassed">Whether the player is already beyond this level. If so, the stone only makes a quarter turn.</param>
    public void PlayLevelUpEffect(bool isPassed)
    {
        if (stone is null) return;
        stone.Transform.LocalAngle = 0;
        stone.Transform.TurnTo(isPassed ? 90 : 360, TurnSeconds, onEnd: () => stone.Transform.LocalAngle = 0);
    }

    /// <summary>Starts painting the reward cards, so they are ready when they scroll into view.</summary>
    public void Prepare()
    {
        basic?.Prepare();
        premium.Prepare();
    }

    private static RectTransform AddCard(RectTransform parent, string name, float top)
    {
        var card = new SceneObject(name, parent).Rect;
        card.Pivot = new(0.5f, 1);
        card.AnchoredPosition = new(0, -top);
        card.SizeDelta = new(BpRewardItemVisual.Width, BpRewardItemVisual.Height);
        return card;
    }
}
