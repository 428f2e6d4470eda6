using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Rewards;

/// <summary>Cards side by side on a page. The best one lies in the middle, and the light behind it is cut into the page in its own way.</summary>
internal sealed class GivenCards
{
    public const float Top = 566;

    private const float Gap = 424, Grown = 1.26f, PairGap = 400, PairReach = 0.45f, EvenHeight = 0.88f, Widest = 1500, LightSize = 900, LightDepth = 12, Shade = 2.8f;
    private const float FirstTurn = 0.15f, NextTurn = 0.12f;

    /// <summary>Of the outermost sheet, by rarity.</summary>
    private static readonly float[] reaches = [350, 360, 330, 286];

    private readonly PaperWorld world;
    private readonly RectTransform place;
    private readonly Painting light;
    private readonly List<RewardCard> cards = [];
    private int rank;

    /// <param name="parent">Of the size of a drawing.</param>
    public GivenCards(PageMaker make, RectTransform parent)
    {
        world = make.World;
        place = new SceneObject("Cards", parent).Rect;
        place.SizeDelta = default;
        place.AnchoredPosition = new(0, Style.H / 2 - Top);
        light = make.Paper.Paint(place, "Light", () => rank, static (p, s, rank) => DrawLight(p, P(s.X / 2, s.Y / 2), rank), "light of a reward", overhang: 60);
        light.Rect.SizeDelta = new(LightSize);
    }

    /// <summary>In the order in which they were given.</summary>
    public IReadOnlyList<RewardCard> Cards => cards;

    /// <summary>Face down, but no card is better than the others: all are as large, and share the light.</summary>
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

    /// <summary>Face down.</summary>
    public void Lay(IReadOnlyList<PrizeCard.Face> faces)
    {
        foreach (var former in cards) former.Object.Destroy();
        cards.Clear();
        float gap = MathF.Min(Gap, faces.Count > 1 ? (Widest - PrizeCard.Wide) / (faces.Count - 1) : Gap);
        int middle = faces.Count / 2, best = Enumerable.Range(0, faces.Count).MaxBy(i => faces[i].Prize.Rank);
        rank = faces[best].Prize.Rank;
        for (int i = 0; i < faces.Count; i++)
        {
            var card = RewardCard.Build(world, place, faces[i]);
            int at = i == best ? middle : i == middle ? best : i;
            card.Rect.AnchoredPosition = new((at - (faces.Count - 1) / 2f) * gap, 0);
            card.Rect.LocalScale = new(new Vector2(i == best ? Grown : MathF.Min(1, gap / Gap)), 1);
            card.Degrees = 0;
            cards.Add(card);
        }
        light.Rect.AnchoredPosition = cards[best].Rect.AnchoredPosition;
        cards[best].Transform.BringToFront();
    }

    /// <summary>One after the other, the best one last.</summary>
    /// <returns>Seconds until all have begun.</returns>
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
