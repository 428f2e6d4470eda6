using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Rewards;

/// <summary>
/// A row of reward cards on a popup. The best card is larger and in the centre. The shape of the light behind it shows its rarity.
/// </summary>
internal sealed class GivenCards
{
    /// <summary>Distance from the top of the popup to the centre of the cards, in canvas units.</summary>
    public const float Top = 566;

    private const float LightSize = 900;
    private const float LightDepth = 12;

    /// <summary>Scale of the best card. If all cards are equally good, they all have this scale.</summary>
    private const float Grown = 1.26f;

    /// <summary>Distance between the centres of neighbouring cards, in canvas units. Reduced if the row would be too wide.</summary>
    private const float Gap = 424;

    /// <summary>Maximum width of the row, in canvas units.</summary>
    private const float Widest = 1500;

    /// <summary>Distance between the centres of neighbouring cards if all are equally good, in canvas units.</summary>
    private const float PairGap = 400;

    /// <summary>Extra width of the light for each additional card if all are equally good. 1 is the normal width.</summary>
    private const float PairReach = 0.45f;

    /// <summary>Height of the light if all cards are equally good. 1 is the normal height.</summary>
    private const float EvenHeight = 0.88f;

    /// <summary>Difference in tone between a layer of light and the shadow on it.</summary>
    private const float Shade = 2.8f;

    /// <summary>Delay before the first card turns, in seconds.</summary>
    private const float FirstTurn = 0.15f;

    /// <summary>Delay between one card's turn and the next, in seconds.</summary>
    private const float NextTurn = 0.12f;

    /// <summary>Radius of the outermost layer of light, in canvas units, indexed by rarity.</summary>
    private static readonly float[] reaches = [350, 360, 330, 286];

    private readonly PaperWorld world;
    private readonly RectTransform place;
    private readonly Painting light;
    private readonly List<RewardCard> cards = [];
    private int rank;

    /// <summary>Creates an empty row in the content area of a popup, which must be 1920 x 1080 canvas units in size.</summary>
    public GivenCards(PageMaker make, RectTransform parent)
    {
        world = make.World;
        place = new SceneObject("Cards", parent).Rect;
        place.SizeDelta = default;
        place.AnchoredPosition = new(0, Style.H / 2 - Top);
        light = make.Paper.Paint(place, "Light", () => rank, static (p, s, rank) => DrawLight(p, P(s.X / 2, s.Y / 2), rank), "light of a reward", overhang: 60);
        light.Rect.SizeDelta = new(LightSize);
    }

    /// <summary>The cards, in the order of their rewards. Their order on the page can be different.</summary>
    public IReadOnlyList<RewardCard> Cards => cards;

    /// <summary>
    /// Replaces the cards with face-down cards of equal size that share one light. Use this if all rewards are equally good.
    /// </summary>
    public void LayEven(IReadOnlyList<PrizeCard.Face> faces)
    {
        Lay(faces);

        for (int i = 0; i < cards.Count; i++)
        {
            cards[i].Rect.AnchoredPosition = new((i - (cards.Count - 1) / 2f) * PairGap, 0);
            cards[i].Rect.LocalScale = new(new Vector2(Grown), 1);
        }

        light.Rect.AnchoredPosition = default;
        light.Rect.LocalScale = new(1 + PairReach * (cards.Count - 1), EvenHeight, 1);
    }

    /// <summary>Replaces the cards with face-down cards. The best one is larger and in the centre.</summary>
    public void Lay(IReadOnlyList<PrizeCard.Face> faces)
    {
        foreach (var former in cards) former.Object.Destroy();
        cards.Clear();

        float gap = MathF.Min(Gap, faces.Count > 1 ? (Widest - PrizeCard.Wide) / (faces.Count - 1) : Gap);
        int middle = faces.Count / 2;
        int best = Enumerable.Range(0, faces.Count).MaxBy(i => faces[i].Prize.Rank);
        rank = faces[best].Prize.Rank;

        for (int i = 0; i < faces.Count; i++)
        {
            // The best card and the one in the middle swap their positions.
            int slot = i;
            if (i == best) slot = middle;
            else if (i == middle) slot = best;

            var card = RewardCard.Build(world, place, faces[i]);
            card.Rect.AnchoredPosition = new((slot - (faces.Count - 1) / 2f) * gap, 0);
            card.Rect.LocalScale = new(new Vector2(i == best ? Grown : MathF.Min(1, gap / Gap)), 1);
            card.Degrees = 0;
            cards.Add(card);
        }

        light.Rect.AnchoredPosition = cards[best].Rect.AnchoredPosition;
        cards[best].Transform.BringToFront();
    }

    /// <summary>Turns the cards face up one after another, the best one last.</summary>
    /// <returns>Time until every card has started to turn, in seconds.</returns>
    public float Turn()
    {
        float delay = FirstTurn;
        foreach (var card in cards.OrderBy(static card => card.Face.Prize.Rank))
        {
            card.StartRoutine(Script.RunDelayedRoutine(delay, () => card.Turn()));
            delay += NextTurn;
        }
        return delay;
    }

    private static void DrawLight(Paper p, SKPoint at, int rarity)
    {
        var tones = Rarity.Worlds[rarity];
        for (int i = rarity; i >= 0; i--)
        {
            float reach = reaches[rarity] * (1 - 0.17f * (rarity - i));
            float tone = 0.4f + i * 1.3f;
            p.Hole(tones.Tone(tone), LightDepth, Halo.Opening(at, reach, reach, rarity, rarity == 3 ? 0 : i * 0.5f), tones.Tone(tone + Shade));
        }
    }
}
