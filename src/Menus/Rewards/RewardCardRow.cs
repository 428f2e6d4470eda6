using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Rewards;

/// <summary>
/// A row of reward cards in a popup, with the best card enlarged in the centre. The shape of the light behind that card shows its rarity.
/// </summary>
internal sealed class RewardCardRow
{
    /// <summary>Distance from the top of the popup to the centre of the cards, in canvas units.</summary>
    public const float CentreY = 566;

    private const float LightSize = 900;
    private const float LightDepth = 12;

    /// <summary>Scale of the best card, or of all cards if they are equally good.</summary>
    private const float BestCardScale = 1.26f;

    /// <summary>Distance between the centres of neighbouring cards, in canvas units. Reduced if the row would be too wide.</summary>
    private const float CardDistance = 424;

    /// <summary>Maximum width of the row, in canvas units.</summary>
    private const float MaxWidth = 1500;

    /// <summary>Distance between the centres of neighbouring cards in a row of equally good cards, in canvas units.</summary>
    private const float EqualCardDistance = 400;

    /// <summary>
    /// How much wider the light behind equally good cards gets with each additional card, as a fraction of its normal width.
    /// </summary>
    private const float SharedLightGrowth = 0.45f;

    /// <summary>Height of the light behind equally good cards, as a fraction of its normal height.</summary>
    private const float SharedLightHeight = 0.88f;

    /// <summary>
    /// How much darker the shadow on a layer of light is than the layer itself, in tones as defined by <see cref="PaperWorld.Tone"/>.
    /// </summary>
    private const float ShadowToneOffset = 2.8f;

    /// <summary>Delay before the first card turns, in seconds.</summary>
    private const float FirstTurnDelay = 0.15f;

    /// <summary>Delay between one card starting to turn and the next, in seconds.</summary>
    private const float TurnInterval = 0.12f;

    /// <summary>Radius of the outermost layer of light, in canvas units, indexed by rarity.</summary>
    private static readonly float[] lightRadii = [350, 360, 330, 286];

    private readonly PaperWorld world;
    private readonly RectTransform cardParent;
    private readonly Painting light;
    private readonly List<RewardCard> cards = [];
    private int bestRarity;

    /// <summary>Creates an empty row in the content area of a popup, which must be 1920 x 1080 canvas units in size.</summary>
    public RewardCardRow(PageMaker make, RectTransform parent)
    {
        world = make.World;
        cardParent = new SceneObject("Cards", parent).Rect;
        cardParent.SizeDelta = default;
        cardParent.AnchoredPosition = new(0, Style.H / 2 - CentreY);
        light = make.Paper.Paint(
            cardParent, "Light", () => bestRarity,
            static (p, s, bestRarity) => DrawLight(p, P(s.X / 2, s.Y / 2), bestRarity),
            "light of a reward", overhang: 60);
        light.Rect.SizeDelta = new(LightSize);
    }

    /// <summary>The cards, in the order of the rewards that were passed in. Their order on the screen can be different.</summary>
    public IReadOnlyList<RewardCard> Cards => cards;

    /// <summary>
    /// Replaces the cards with face-down cards of equal size that share one light. Use this if all rewards are equally good.
    /// </summary>
    public void SetEqualCards(IReadOnlyList<PrizeCard.Face> faces)
    {
        SetCards(faces);

        for (int i = 0; i < cards.Count; i++)
        {
            cards[i].Rect.AnchoredPosition = new((i - (cards.Count - 1) / 2f) * EqualCardDistance, 0);
            cards[i].Rect.LocalScale = new(new Vector2(BestCardScale), 1);
        }

        light.Rect.AnchoredPosition = default;
        light.Rect.LocalScale = new(1 + SharedLightGrowth * (cards.Count - 1), SharedLightHeight, 1);
    }

    /// <summary>Replaces the cards with face-down cards. The best one is larger and in the centre.</summary>
    public void SetCards(IReadOnlyList<PrizeCard.Face> faces)
    {
        foreach (var oldCard in cards) oldCard.Object.Destroy();
        cards.Clear();

        float gap = MathF.Min(CardDistance, faces.Count > 1 ? (MaxWidth - PrizeCard.Width) / (faces.Count - 1) : CardDistance);
        int middle = faces.Count / 2;
        int best = Enumerable.Range(0, faces.Count).MaxBy(i => faces[i].Prize.Rank);
        bestRarity = faces[best].Prize.Rank;

        for (int i = 0; i < faces.Count; i++)
        {
            // The best card and the one in the centre swap positions.
            int slot = i;
            if (i == best) slot = middle;
            else if (i == middle) slot = best;

            var card = RewardCard.Build(world, cardParent, faces[i]);
            card.Rect.AnchoredPosition = new((slot - (faces.Count - 1) / 2f) * gap, 0);
            card.Rect.LocalScale = new(new Vector2(i == best ? BestCardScale : MathF.Min(1, gap / CardDistance)), 1);
            card.Degrees = 0;
            cards.Add(card);
        }

        light.Rect.AnchoredPosition = cards[best].Rect.AnchoredPosition;
        cards[best].Transform.BringToFront();
    }

    /// <summary>Turns the cards face up one after another, the best one last.</summary>
    /// <returns>Time until every card has started to turn, in seconds.</returns>
    public float TurnAll()
    {
        float delay = FirstTurnDelay;
        foreach (var card in cards.OrderBy(static card => card.Face.Prize.Rank))
        {
            card.StartRoutine(Script.RunDelayedRoutine(delay, () => card.Turn()));
            delay += TurnInterval;
        }
        return delay;
    }

    private static void DrawLight(Paper p, SKPoint centre, int rarity)
    {
        var tones = Rarity.Worlds[rarity];
        for (int i = rarity; i >= 0; i--)
        {
            float radius = lightRadii[rarity] * (1 - 0.17f * (rarity - i));
            float tone = 0.4f + i * 1.3f;
            var outline = Halo.GetOutline(centre, radius, radius, rarity, rarity == 3 ? 0 : i * 0.5f);
            p.Hole(tones.Tone(tone), LightDepth, outline, tones.Tone(tone + ShadowToneOffset));
        }
    }
}
