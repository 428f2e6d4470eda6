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
/// A level on the level map. Levels behind the archer show the player's flag. Levels ahead show the required experience and a sign with the
/// reward.
/// </summary>
public sealed class StagePanel : UIScript
{
    private const float NumberTop = 16;
    private const float NumberHeight = 120;
    private const float FlagScale = 0.62f;
    private const float FlagWind = 0.6f;
    private const float TurnSeconds = 0.3f;
    private const float LiftSeconds = 0.4f;

    /// <summary>Space around the images for their shadows, in canvas units.</summary>
    private const float ShadowOverhang = 30;

    /// <summary>How far the sign rises when the archer arrives, in canvas units.</summary>
    private const float LiftHeight = 235;

    private readonly PaperWorld world;
    private readonly LevelProgressData data;
    private readonly Parts parts;
    private SKImage? flag;

    /// <summary>Values that determine the current images, compared to detect changes. Null until the images are first created.</summary>
    private object? paintedState;

    /// <summary>Whether this is the next level ahead of the archer, which has a larger sign.</summary>
    private bool isNextLevel;

    private StagePanel(PaperWorld world, int number, LevelProgressData data, Parts parts)
    {
        (this.world, Number, this.data, this.parts) = (world, number, data, parts);
        parts.Button.Clicked += () => Clicked?.Invoke(new(parts.Button.Rect, Number, State));
    }

    public event Action<StageClickInfo>? Clicked;

    public int Number { get; }

    public StageState State { get; private set; }

    public Button Button => parts.Button;

    public static StagePanel Build(PaperWorld world, RectTransform stages, int number)
    {
        var road = LevelLand.GetLevelPosition(number);
        var place = new SceneObject($"{number}", stages).Rect.Place(road.X - LevelLand.LevelDistance / 2, 0, LevelLand.LevelDistance, Style.H);
        var label = new SceneObject("Number", place).Add(new Image { IsPointerTarget = false });
        label.Rect.Place(0, road.Y + NumberTop, LevelLand.LevelDistance, NumberHeight);
        var spot = new SceneObject("Spot", place);
        spot.Rect.Anchor(0, 1);
        spot.Add<HitArea>();
        var picture = new SceneObject("Picture", spot.Rect).Add(new Image { IsPointerTarget = false, Overhang = ShadowOverhang });
        var button = spot.Add<Button>();
        spot.Add<ClickSound>();
        return place.Object.Add(new StagePanel(world, number, SettingsProvider.GetLevelProgressSettings().Levels[number - 1], new(label, button, picture)));
    }

    /// <summary>Updates the level's state and pictures from the profile.</summary>
    /// <param name="flag">The player's flag, or null if it is blank.</param>
    public void UpdateState(SKImage? flag)
    {
        this.flag = flag;
        int claimedLevel = ProfileManager.Profile.PlayerLevelReward;
        var state = StageState.Next;
        if (Number < claimedLevel) state = StageState.Done;
        else if (Number == claimedLevel) state = StageState.Current;
        SetState(state, isNextLevel: Number == claimedLevel + 1);
    }

    /// <summary>Raises the sign above the archer's head as the archer reaches this level.</summary>
    public void PlayReach() => parts.Button.Rect.MoveTo(parts.Button.Rect.AnchoredPosition + new Vector2(0, LiftHeight), LiftSeconds);

    /// <summary>Raises the player's flag as the archer leaves this level.</summary>
    public void PlayDone()
    {
        SetState(StageState.Done, isNextLevel: false);
        parts.Button.Transform.LocalAngle = 90;
        parts.Button.Transform.TurnTo(0, TurnSeconds);
    }

    private void SetState(StageState state, bool isNextLevel)
    {
        State = state;
        this.isNextLevel = isNextLevel;

        var (size, gap) = GetPictureLayout();
        var spot = parts.Button.Rect;
        spot.Pivot = new(0.5f, -gap / size.Y);
        spot.SizeDelta = size;
        spot.AnchoredPosition = new(LevelLand.LevelDistance / 2, -LevelLand.GetLevelPosition(Number).Y);
        parts.Picture.Rect.Stretch(bottom: -gap);

        var prize = state == StageState.Next && data.ToRewardData() is { } reward ? RewardFace.PrizeOf(reward) : null;
        if (paintedState is not null && paintedState.Equals((state, isNextLevel, prize?.Label, flag))) return;
        paintedState = (state, isNextLevel, prize?.Label, flag);

        parts.Label.Sprite = CreateSprite(new(LevelLand.LevelDistance, NumberHeight), p => DrawNumber(p, state));
        parts.Picture.Object.SetActive(state == StageState.Done || prize is not null);
        var currentFlag = flag;
        parts.Picture.Sprite = CreateSprite(size + new Vector2(0, gap), p =>
        {
            var bottom = P(size.X / 2, size.Y + gap);
            if (prize is null)
                Flag.Draw(p, bottom, Team.You, FlagWind, Number * 3.3f, currentFlag, Style.WorldUnit * FlagScale);
            else Road.Signpost(p, prize, bottom, size.X, size.Y, isNextLevel, data.RewardSpriteScale);
        });
    }

    /// <summary>Returns the size of the flag or sign, and its height above the road, in canvas units.</summary>
    private (Vector2 Size, float Gap) GetPictureLayout() => State switch
    {
        StageState.Done => (new(124, 190), 0),
        StageState.Current => (new(150, 260), 0),
        _ => isNextLevel ? (new(232, 286), 96) : (new(176, 214), 70),
    };

    /// <summary>Creates a sprite that is painted on background threads, so the map scrolls smoothly.</summary>
    private Sprite CreateSprite(Vector2 size, Action<Paper> draw) => new(size, canvas =>
    {
        using var paper = new Paper(canvas, world);
        draw(paper);
    }) { Overhang = ShadowOverhang };

    private void DrawNumber(Paper p, StageState state)
    {
        const float middle = LevelLand.LevelDistance / 2;
        bool isAhead = state == StageState.Next;
        p.Text(
            NumberFormatHelper.Format(Number), middle, 60,
            state == StageState.Current ? 66 : 40,
            p.World.Tone(isAhead ? 2 : 0),
            SKTextAlign.Center);
        if (!isAhead) return;
        string experience = Letters.FormatNumber(ProfileManager.GetTotalExpForLevel(Number));
        CardParts.IconAndText(p, Icon.Star, experience, middle, 98, 23, p.World.Tone(3), SKTextAlign.Center, flat: true);
    }

    private sealed record Parts(Image Label, Button Button, Image Picture);
}
