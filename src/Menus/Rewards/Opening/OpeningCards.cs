using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>
/// The cards from a chest or gift. They fly out in a fan and are then turned over one by one in the centre. Turned cards lie on the left,
/// and waiting cards on the right. At the end, all cards are shown in a grid. Positions are relative to the centre of the popup, with y
/// pointing up.
/// </summary>
/// <param name="world">Colour scheme of the cards.</param>
/// <param name="place">Parent of the cards. Its position must be the centre of the popup.</param>
/// <param name="sheet">Content area of the popup, 1920 x 1080 canvas units in size.</param>
internal sealed class OpeningCards(PaperWorld world, RectTransform place, RectTransform sheet)
{
    /// <summary>Maximum angle between neighbouring cards of the fan, in degrees.</summary>
    private const float FanStep = 24;

    /// <summary>Maximum angle between the first and the last card of the fan, in degrees.</summary>
    private const float WidestFan = 100;

    /// <summary>Scale of the cards in the fan.</summary>
    private const float FanScale = 0.7f;

    /// <summary>Scale of the central card in the fan, which is the best one.</summary>
    private const float BestInFan = 0.8f;

    /// <summary>Scale of a card when it starts to fly out, as a fraction of its scale in the fan.</summary>
    private const float FanStart = 0.4f;

    /// <summary>Height of the turned card above the centre of the popup, in canvas units.</summary>
    private const float Middle = 90;

    /// <summary>Height of the other cards above the centre of the popup, in canvas units.</summary>
    private const float Aside = 50;

    /// <summary>Scale of the turned card in the centre. The other cards have a scale of 1.</summary>
    private const float NextScale = 1.24f;

    /// <summary>Distance from the card in the centre to the nearest card on either side, in canvas units.</summary>
    private const float FirstGap = 354;

    /// <summary>Maximum distance between neighbouring cards on one side, in canvas units.</summary>
    private const float Gap = 324;

    /// <summary>Space between the outermost cards and the edge of the window, in canvas units.</summary>
    private const float Edge = 36;

    /// <summary>Size of a cell in the final grid, in canvas units.</summary>
    private const float RowGap = 328, LineGap = 450;

    private const float GridMiddle = 45, GridHeight = 900;
    private const float MoveSeconds = 0.35f, TurnDelay = 0.08f;

    /// <summary>Delay between one card and the next when they move into the final grid, in seconds.</summary>
    private const float GridStep = 0.03f;

    private static readonly string[] sounds = ["CommonCardOpening", "RareCardOpening", "EpicCardOpening", "LegCardOpening"];

    private readonly List<RewardCard> cards = [];
    private readonly Dictionary<RewardCard, Tween> moves = [];

    public IReadOnlyList<RewardCard> Cards => cards;

    /// <summary>Scale at which the popup's content is displayed.</summary>
    private float Scale => sheet.LocalScale.X;

    /// <summary>Maximum distance between the centre of the popup and the outer edge of a card, in canvas units.</summary>
    private float Reach => ((RectTransform)sheet.Parent!).Width / 2 / Scale - Edge;

    /// <summary>Returns the sound that a card makes when it is turned over.</summary>
    public static string SoundOf(int rarity) => sounds[rarity];

    /// <summary>Replaces the cards. The new ones are face down and stay hidden until <see cref="Fly"/> is called.</summary>
    public void Lay(IEnumerable<PrizeCard.Face> faces)
    {
        Clear();
        foreach (var face in faces)
        {
            var card = RewardCard.Build(world, place, face);
            card.Degrees = 0;
            card.RestScale = Scale;
            if (face.Need > 0 || face.Dust > 0) card.HoldBack();
            card.Prepare(isBack: true, Scale);
            card.Object.SetActive(false);
            cards.Add(card);
        }

        // Cards near the centre lie on top of the others.
        var fromOutside = cards.OrderByDescending(card => Math.Abs(cards.IndexOf(card) - cards.Count / 2)).ToArray();
        foreach (var card in fromOutside) card.Transform.BringToFront();
    }

    public void Clear()
    {
        foreach (var card in cards) card.Object.Destroy();
        cards.Clear();
        moves.Clear();
    }

    /// <summary>Moves all cards out of the chest or gift and into a fan.</summary>
    /// <param name="rim">Position of the rim over which the cards fly out.</param>
    /// <param name="reach">Distance from the rim to the cards of the finished fan, in canvas units.</param>
    /// <param name="way">Progress of the movement, from 0 to 1.</param>
    public void Fly(Vector2 rim, float reach, float way)
    {
        float step = MathF.Min(FanStep, WidestFan / Math.Max(1, cards.Count - 1));
        for (int i = 0; i < cards.Count; i++)
        {
            float angle = -(i - (cards.Count - 1) / 2f) * step * way;
            var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
            cards[i].Object.SetActive(true);
            float finalScale = i == cards.Count / 2 ? BestInFan : FanScale;
            Put(cards[i], new(rim + new Vector2(-sin, cos) * reach * way, finalScale * float.Lerp(FanStart, 1, way), angle));
        }
    }

    /// <summary>Starts to paint the face of a card on other threads, in both sizes in which it will be shown.</summary>
    public void Prepare(RewardCard card)
    {
        card.Prepare(isBack: false, Scale * NextScale);
        card.Prepare(isBack: false, Scale);
    }

    /// <summary>Moves a card to the centre and turns it over. The other cards are arranged on both sides.</summary>
    public void Turn(int index)
    {
        for (int i = 0; i < index; i++) Lay(i, index);
        for (int i = cards.Count - 1; i >= index; i--) Lay(i, index);
        cards[index].StartRoutine(Script.RunDelayedRoutine(TurnDelay, () => cards[index].Turn()));
    }

    /// <summary>Turns all cards face up and arranges them in a grid, the rarest first.</summary>
    public void Spread()
    {
        int columns = cards.Count switch { < 9 => 4, < 11 => 5, _ => 6 };
        int rows = (cards.Count + columns - 1) / columns;
        float scale = MathF.Min(1, MathF.Min(2 * Reach / (Math.Min(columns, cards.Count) * RowGap), GridHeight / (rows * LineGap)));

        RewardCard[] order = [.. cards.OrderByDescending(static card => card.Face.Prize.Rank)];
        for (int i = 0; i < order.Length; i++)
        {
            var card = order[i];
            int row = i / columns;
            int cardsInRow = Math.Min(columns, order.Length - row * columns);
            var cell = new Vector2((i % columns - (cardsInRow - 1) / 2f) * RowGap, ((rows - 1) / 2f - row) * LineGap);
            var to = new Pose(cell * scale + new Vector2(0, GridMiddle), scale, 0);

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

    /// <summary>Moves a card to the centre, or to its position on the left or right.</summary>
    /// <param name="i">Index of the card to move.</param>
    /// <param name="next">Index of the card that belongs in the centre.</param>
    private void Lay(int i, int next)
    {
        var card = cards[i];
        card.Transform.BringToFront();
        if (i == next)
        {
            Move(card, new(new(0, Middle), NextScale, 0));
            return;
        }

        int cardsOnSide = i < next ? next : cards.Count - 1 - next;
        float gap = cardsOnSide < 2 ? 0 : MathF.Min(Gap, (Reach - PrizeCard.Wide / 2 - FirstGap) / (cardsOnSide - 1));
        float distance = FirstGap + (Math.Abs(i - next) - 1) * gap;
        Move(card, new(new(Math.Sign(i - next) * distance, Aside), 1, 0));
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

    /// <summary>Position, scale and rotation of a card. The angle is in degrees, anticlockwise.</summary>
    private readonly record struct Pose(Vector2 Place, float Scale, float Angle)
    {
        public Pose Towards(Pose to, float way) =>
            new(Vector2.Lerp(Place, to.Place, way), float.Lerp(Scale, to.Scale, way), float.Lerp(Angle, to.Angle, way));
    }
}
