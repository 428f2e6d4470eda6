using System.Numerics;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Progression;

/// <summary>
/// A level on the map: its number, the experience that it takes, and what stands at the road. Ahead of the player that is a sign with what the level brings, behind him his
/// flag.
/// </summary>
public sealed class StagePanel : UIScript
{
    private const float NumberTop = 16, NumberHeight = 120, FlagScale = 0.62f, FlagWind = 0.6f, Shadow = 30;
    private const float TurnSeconds = 0.3f, Lift = 235, LiftSeconds = 0.4f;

    private readonly PaperWorld world;
    private readonly LevelProgressData data;
    private readonly Parts parts;
    private SKImage? flag;
    private object? look;
    private bool isNearest;

    private StagePanel(PaperWorld world, int number, LevelProgressData data, Parts parts)
    {
        (this.world, Number, this.data, this.parts) = (world, number, data, parts);
        parts.Button.Clicked += () => Clicked?.Invoke(new(parts.Button.Rect, Number, State));
    }

    public event Action<StageClickInfo>? Clicked;

    public int Number { get; }

    public StageState State { get; private set; }

    /// <summary>Where keys go.</summary>
    public Button Button => parts.Button;

    /// <param name="world">That of its zone.</param>
    public static StagePanel Build(PaperWorld world, RectTransform stages, int number)
    {
        var road = LevelLand.At(number);
        var place = new SceneObject($"{number}", stages).Rect.Place(road.X - LevelLand.Step / 2, 0, LevelLand.Step, Style.H);
        var label = new SceneObject("Number", place).Add(new Image { IsTarget = false });
        label.Rect.Place(0, road.Y + NumberTop, LevelLand.Step, NumberHeight);
        var spot = new SceneObject("Spot", place);
        spot.Rect.Anchor(0, 1);
        spot.Add<HitArea>();
        var picture = new SceneObject("Picture", spot.Rect).Add(new Image { IsTarget = false, Overhang = Shadow });
        var button = spot.Add<Button>();
        spot.Add<ClickSound>();
        return place.Object.Add(new StagePanel(world, number, SettingsProvider.GetLevelProgressSettings().Levels[number - 1], new(label, button, picture)));
    }

    /// <param name="flag">The player's own; none if nothing is stuck on it.</param>
    public void UpdateState(SKImage? flag)
    {
        this.flag = flag;
        int fetched = ProfileManager.Profile.PlayerLevelReward;
        SetState(Number < fetched ? StageState.Done : Number == fetched ? StageState.Current : StageState.Next, isNearest: Number == fetched + 1);
    }

    /// <summary>The player comes to its sign, which rises out of the ground.</summary>
    public void PlayReach() => parts.Button.Rect.MoveTo(parts.Button.Rect.AnchoredPosition + new Vector2(0, Lift), LiftSeconds);

    /// <summary>The player goes on, and leaves his flag.</summary>
    public void PlayDone()
    {
        SetState(StageState.Done, isNearest: false);
        parts.Button.Transform.LocalAngle = 90;
        parts.Button.Transform.TurnTo(0, TurnSeconds);
    }

    private void SetState(StageState state, bool isNearest)
    {
        (State, this.isNearest) = (state, isNearest);
        var (size, gap) = SizeOf();
        var spot = parts.Button.Rect;
        spot.Pivot = new(0.5f, -gap / size.Y);
        spot.SizeDelta = size;
        spot.AnchoredPosition = new(LevelLand.Step / 2, -LevelLand.At(Number).Y);
        parts.Picture.Rect.Stretch(bottom: -gap);

        var prize = state == StageState.Next && data.ToRewardData() is { } reward ? RewardFace.PrizeOf(reward) : null;
        if (look is not null && look.Equals((state, isNearest, prize?.Label, flag))) return;
        look = (state, isNearest, prize?.Label, flag);
        parts.Label.Sprite = Paint(new(LevelLand.Step, NumberHeight), p => DrawNumber(p, state));
        parts.Picture.Object.SetActive(state == StageState.Done || prize is not null);
        var flagShown = flag;
        parts.Picture.Sprite = Paint(size + new Vector2(0, gap), p =>
        {
            var foot = P(size.X / 2, size.Y + gap);
            if (prize is null) Flag.Draw(p, foot, Team.You, FlagWind, Number * 3.3f, flagShown, Style.Unit * FlagScale);
            else Road.Sign(p, prize, foot, size.X, size.Y, isNearest, data.RewardSpriteScale);
        });
    }

    /// <summary>Of what stands at the road, and how high above it.</summary>
    private (Vector2 Size, float Gap) SizeOf() => State switch
    {
        StageState.Done => (new(124, 190), 0),
        StageState.Current => (new(150, 260), 0),
        _ => isNearest ? (new(232, 286), 96) : (new(176, 214), 70),
    };

    /// <summary>No frame waits for it while the map is moved.</summary>
    private Sprite Paint(Vector2 size, Action<Paper> draw) => new(size, canvas =>
    {
        using var paper = new Paper(canvas, world);
        draw(paper);
    }) { Overhang = Shadow };

    private void DrawNumber(Paper p, StageState state)
    {
        const float middle = LevelLand.Step / 2;
        bool isAhead = state == StageState.Next;
        p.Text(NumberFormatHelper.Format(Number), middle, 60, state == StageState.Current ? 66 : 40, p.World.Tone(isAhead ? 2 : 0), SKTextAlign.Center);
        if (isAhead) CardParts.Tagged(p, Icon.Star, Letters.Number(ProfileManager.GetTotalExpForLevel(Number)), middle, 98, 23, p.World.Tone(3), SKTextAlign.Center, flat: true);
    }

    private sealed record Parts(Image Label, Button Button, Image Picture);
}
