using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>
/// The cards from a chest or gift. They fly out in a fan, are turned over one by one in the centre, and end up in a grid. Positions are
/// relative to the centre of the popup, with y pointing up.
/// </summary>
/// <param name="world">Colour scheme of the cards.</param>
/// <param name="cardParent">Parent of the cards. Its position must be the centre of the popup.</param>
/// <param name="sheet">Content area of the popup, 1920 x 1080 canvas units in size.</param>
internal sealed class OpeningCards(PaperWorld world, RectTransform cardParent, RectTransform sheet)
{
    /// <summary>Maximum angle between neighbouring cards in the fan, in degrees.</summary>
    private const float MaxFanStepDegrees = 24;

    /// <summary>Maximum angle between the first and the last card in the fan, in degrees.</summary>
    private const float MaxFanDegrees = 100;

    /// <summary>Scale of the cards in the fan.</summary>
    private const float FanScale = 0.7f;

    /// <summary>Scale of the best card, which is at the centre of the fan.</summary>
    private const float BestCardFanScale = 0.8f;

    /// <summary>Scale of a card when it starts to fly out, as a fraction of its scale in the fan.</summary>
    private const float FanStartScale = 0.4f;

    /// <summary>Vertical position of the card being turned over, in canvas units above the centre of the popup.</summary>
    private const float CentreCardY = 90;

    /// <summary>Vertical position of the cards beside the one being turned over, in canvas units above the centre of the popup.</summary>
    private const float SideCardY = 50;

    /// <summary>Scale of the card being turned over. The cards beside it have a scale of 1.</summary>
    private const float CentreCardScale = 1.24f;

    /// <summary>Distance from the card in the centre to the nearest card on either side, in canvas units.</summary>
    private const float FirstSideDistance = 354;

    /// <summary>Maximum distance between neighbouring cards on one side, in canvas units.</summary>
    private const float MaxSideDistance = 324;

    /// <summary>Minimum space between the outermost cards and the edge of the window, in canvas units.</summary>
    private const float WindowMargin = 36;

    /// <summary>Size of a cell in the final grid, in canvas units.</summary>
    private const float GridCellWidth = 328, GridCellHeight = 450;

    private const float GridCentreY = 45, GridHeight = 900;
    private const float MoveSeconds = 0.35f, TurnDelay = 0.08f;

    /// <summary>Delay between one card starting to move into the final grid and the next, in seconds.</summary>
    private const float GridDelay = 0.03f;

    private static readonly string[] sounds = ["CommonCardOpening", "RareCardOpening", "EpicCardOpening", "LegCardOpening"];

    private readonly List<RewardCard> cards = [];
    private readonly Dictionary<RewardCard, Tween> moveTweens = [];

    public IReadOnlyList<RewardCard> Cards => cards;

    /// <summary>Scale at which the popup's content is displayed.</summary>
    private float Scale => sheet.LocalScale.X;

    /// <summary>Maximum distance between the centre of the popup and the outer edge of a card, in canvas units.</summary>
    private float HalfWidth => ((RectTransform)sheet.Parent!).Width / 2 / Scale - WindowMargin;

    /// <summary>Returns the name of the sound for turning over a card of the given rarity.</summary>
    public static string GetTurnSound(int rarity) => sounds[rarity];

    /// <summary>Replaces the cards. The new ones are face down and stay hidden until <see cref="FlyOut"/> is called.</summary>
    public void Lay(IEnumerable<PrizeCard.Face> faces)
    {
        Clear();
        foreach (var face in faces)
        {
            var card = RewardCard.Build(world, cardParent, face);
            card.Degrees = 0;
            card.RestScale = Scale;
            if (face.AmountForUpgrade > 0 || face.DustAmount > 0) card.HideGain();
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
        moveTweens.Clear();
    }

    /// <summary>Updates the animation in which the cards fly out of the chest or gift and form a fan.</summary>
    /// <param name="rim">Position of the chest's or gift's rim, where the cards start.</param>
    /// <param name="distance">Distance from the rim to the cards in the finished fan, in canvas units.</param>
    /// <param name="progress">Progress of the animation, from 0 to 1.</param>
    public void FlyOut(Vector2 rim, float distance, float progress)
    {
        float step = MathF.Min(MaxFanStepDegrees, MaxFanDegrees / Math.Max(1, cards.Count - 1));
        for (int i = 0; i < cards.Count; i++)
        {
            float angle = -(i - (cards.Count - 1) / 2f) * step * progress;
            var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
            cards[i].Object.SetActive(true);
            float finalScale = i == cards.Count / 2 ? BestCardFanScale : FanScale;
            SetPose(cards[i], new(rim + new Vector2(-sin, cos) * distance * progress, finalScale * float.Lerp(FanStartScale, 1, progress), angle));
        }
    }

    /// <summary>Starts rendering the front of a card on other threads, at both sizes in which it will appear.</summary>
    public void Prepare(RewardCard card)
    {
        card.Prepare(isBack: false, Scale * CentreCardScale);
        card.Prepare(isBack: false, Scale);
    }

    /// <summary>Moves a card to the centre, turns it over and arranges the other cards on both sides.</summary>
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
        float scale = MathF.Min(1, MathF.Min(2 * HalfWidth / (Math.Min(columns, cards.Count) * GridCellWidth), GridHeight / (rows * GridCellHeight)));

        RewardCard[] order = [.. cards.OrderByDescending(static card => card.Face.Prize.Rank)];
        for (int i = 0; i < order.Length; i++)
        {
            var card = order[i];
            int row = i / columns;
            int cardsInRow = Math.Min(columns, order.Length - row * columns);
            var cell = new Vector2((i % columns - (cardsInRow - 1) / 2f) * GridCellWidth, ((rows - 1) / 2f - row) * GridCellHeight);
            var to = new Pose(cell * scale + new Vector2(0, GridCentreY), scale, 0);

            card.Object.SetActive(true);
            card.StartRoutine(Script.RunDelayedRoutine(i * GridDelay, () =>
            {
                Move(card, to);
                card.Turn();
                card.ShowGain(0);
            }));
        }
    }

    /// <summary>
    /// Moves a card to its position: in the centre, on the left if it has already been turned, or on the right if it is still waiting.
    /// </summary>
    /// <param name="index">Index of the card to move.</param>
    /// <param name="centreIndex">Index of the card that belongs in the centre.</param>
    private void Lay(int index, int centreIndex)
    {
        var card = cards[index];
        card.Transform.BringToFront();
        if (index == centreIndex)
        {
            Move(card, new(new(0, CentreCardY), CentreCardScale, 0));
            return;
        }

        int cardsOnSide = index < centreIndex ? centreIndex : cards.Count - 1 - centreIndex;
        float gap = cardsOnSide < 2 ? 0 : MathF.Min(MaxSideDistance, (HalfWidth - PrizeCard.Width / 2 - FirstSideDistance) / (cardsOnSide - 1));
        float distance = FirstSideDistance + (Math.Abs(index - centreIndex) - 1) * gap;
        Move(card, new(new(Math.Sign(index - centreIndex) * distance, SideCardY), 1, 0));
    }

    private void Move(RewardCard card, Pose to)
    {
        var rect = card.Rect;
        var from = new Pose(rect.AnchoredPosition, rect.LocalScale.X, rect.LocalAngle);
        card.RestScale = to.Scale * Scale;
        moveTweens.GetValueOrDefault(card)?.Stop();
        moveTweens[card] = card.Tween(0, 1, MoveSeconds, progress => SetPose(card, from.Towards(to, progress)));
    }

    private static void SetPose(RewardCard card, Pose pose)
    {
        card.Rect.AnchoredPosition = pose.Position;
        card.Rect.LocalScale = new(new Vector2(pose.Scale), 1);
        card.Rect.LocalAngle = pose.Angle;
    }

    /// <summary>Position, scale and rotation of a card. The angle is in degrees, anticlockwise.</summary>
    private readonly record struct Pose(Vector2 Position, float Scale, float Angle)
    {
        public Pose Towards(Pose to, float progress) =>
            new(Vector2.Lerp(Position, to.Position, progress), float.Lerp(Scale, to.Scale, progress), float.Lerp(Angle, to.Angle, progress));
    }
}
