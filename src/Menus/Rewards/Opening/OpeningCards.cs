using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>
/// The cards of an opening. They fly up like a fan; then the next one is turned in the middle, with those that were turned on its left and those that wait on its right;
/// at the end all lie side by side, the rarest first. Places are measured from the middle of the drawing, y up.
/// </summary>
/// <param name="place">Its middle is that of the sheet.</param>
/// <param name="sheet">Of the size of the drawing.</param>
internal sealed class OpeningCards(PaperWorld world, RectTransform place, RectTransform sheet)
{
    private const float FanStep = 24, WidestFan = 100, FanScale = 0.7f, BestInFan = 0.8f, FanStart = 0.4f;
    private const float Middle = 90, Aside = 50, NextScale = 1.24f, FirstGap = 354, Gap = 324, Edge = 36;
    private const float RowGap = 328, LineGap = 450, GridMiddle = 45, GridHeight = 900;
    private const float MoveSeconds = 0.35f, TurnDelay = 0.08f, GridStep = 0.03f;

    private static readonly string[] sounds = ["CommonCardOpening", "RareCardOpening", "EpicCardOpening", "LegCardOpening"];

    private readonly List<RewardCard> cards = [];
    private readonly Dictionary<RewardCard, Tween> moves = [];

    public IReadOnlyList<RewardCard> Cards => cards;

    /// <summary>How much larger the drawing is seen than it was made.</summary>
    private float Scale => sheet.LocalScale.X;

    /// <summary>From the middle to where cards may lie, in a window of any shape.</summary>
    private float Reach => ((RectTransform)sheet.Parent!).Width / 2 / Scale - Edge;

    /// <summary>Of a card that is turned.</summary>
    public static string SoundOf(int rarity) => sounds[rarity];

    /// <summary>Face down, and not seen yet.</summary>
    public void Lay(IEnumerable<PrizeCard.Face> faces)
    {
        Clear();
        foreach (var face in faces)
        {
            var card = RewardCard.Build(world, place, face);
            (card.Degrees, card.RestScale) = (0, Scale);
            if (face.Need > 0 || face.Dust > 0) card.HoldBack();
            card.Prepare(isBack: true, Scale);
            card.Object.SetActive(false);
            cards.Add(card);
        }
        foreach (var card in cards.OrderByDescending(card => Math.Abs(cards.IndexOf(card) - cards.Count / 2)).ToArray()) card.Transform.BringToFront();
    }

    public void Clear()
    {
        foreach (var card in cards) card.Object.Destroy();
        cards.Clear();
        moves.Clear();
    }

    /// <summary>Out of what was opened.</summary>
    /// <param name="rim">Where they come from.</param>
    /// <param name="reach">How far they fly.</param>
    /// <param name="way">0 to 1.</param>
    public void Fly(Vector2 rim, float reach, float way)
    {
        float step = MathF.Min(FanStep, WidestFan / Math.Max(1, cards.Count - 1));
        for (int i = 0; i < cards.Count; i++)
        {
            float angle = -(i - (cards.Count - 1) / 2f) * step * way;
            var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
            cards[i].Object.SetActive(true);
            Put(cards[i], new(rim + new Vector2(-sin, cos) * reach * way, (i == cards.Count / 2 ? BestInFan : FanScale) * float.Lerp(FanStart, 1, way), angle));
        }
    }

    /// <summary>Begins to paint its face: as large as it is seen in the middle, and as it lies there afterwards.</summary>
    public void Prepare(RewardCard card)
    {
        card.Prepare(isBack: false, Scale * NextScale);
        card.Prepare(isBack: false, Scale);
    }

    /// <summary>Brings a card to the middle and turns it.</summary>
    public void Turn(int index)
    {
        for (int i = 0; i < index; i++) Lay(i, index);
        for (int i = cards.Count - 1; i >= index; i--) Lay(i, index);
        cards[index].StartRoutine(Script.RunDelayedRoutine(TurnDelay, () => cards[index].Turn()));
    }

    /// <summary>All side by side, face up.</summary>
    public void Spread()
    {
        int row = cards.Count < 9 ? 4 : cards.Count < 11 ? 5 : 6, rows = (cards.Count + row - 1) / row;
        float scale = MathF.Min(1, MathF.Min(2 * Reach / (Math.Min(row, cards.Count) * RowGap), GridHeight / (rows * LineGap)));
        RewardCard[] order = [.. cards.OrderByDescending(static card => card.Face.Prize.Rank)];
        for (int i = 0; i < order.Length; i++)
        {
            var card = order[i];
            int line = i / row, inLine = Math.Min(row, order.Length - line * row);
            var to = new Pose(new Vector2((i % row - (inLine - 1) / 2f) * RowGap, ((rows - 1) / 2f - line) * LineGap) * scale + new Vector2(0, GridMiddle), scale, 0);
            card.Object.SetActive(true);
            card.Transform.BringToFront();
            card.StartRoutine(Script.RunDelayedRoutine(i * GridStep, () =>
            {
                Move(card, to);
                card.Turn();
                card.Count(0);
            }));
        }
    }

    private void Lay(int i, int next)
    {
        var card = cards[i];
        card.Transform.BringToFront();
        int others = i < next ? next : cards.Count - 1 - next, distance = Math.Abs(i - next);
        float gap = others < 2 ? 0 : MathF.Min(Gap, (Reach - PrizeCard.Wide / 2 - FirstGap) / (others - 1));
        Move(card, i == next ? new(new(0, Middle), NextScale, 0) : new(new(Math.Sign(i - next) * (FirstGap + (distance - 1) * gap), Aside), 1, 0));
    }

    private void Move(RewardCard card, Pose to)
    {
        var rect = card.Rect;
        var from = new Pose(rect.AnchoredPosition, rect.LocalScale.X, rect.LocalAngle);
        card.RestScale = to.Scale * Scale;
        moves.GetValueOrDefault(card)?.Stop();
        moves[card] = card.Tween(0, 1, MoveSeconds, way => Put(card, from.Towards(to, way)));
    }

    private static void Put(RewardCard card, Pose at)
    {
        card.Rect.AnchoredPosition = at.Place;
        card.Rect.LocalScale = new(new Vector2(at.Scale), 1);
        card.Rect.LocalAngle = at.Angle;
    }

    /// <param name="Angle">In degrees, to the left.</param>
    private readonly record struct Pose(Vector2 Place, float Scale, float Angle)
    {
        public Pose Towards(Pose to, float way) => new(Vector2.Lerp(Place, to.Place, way), float.Lerp(Scale, to.Scale, way), float.Lerp(Angle, to.Angle, way));
    }
}
