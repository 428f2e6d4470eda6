using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Rewards;

/// <summary>
/// First part of the level-up popup. The player's archer cheers below the new level number, surrounded by flying confetti. Then a growing
/// hole reveals the reward behind this scene.
/// </summary>
internal sealed class LevelUpIntro : UIScript
{
    /// <summary>Size of the archer, given as the height of the head in canvas units.</summary>
    private const float HeadHeight = 78;

    /// <summary>How long the confetti flies outwards, in seconds.</summary>
    private const float ScrapFlightSeconds = 1.6f;

    /// <summary>Minimum and maximum distance that a piece of confetti flies outwards, in canvas units.</summary>
    private const float MinReach = 290, MaxReach = 480;

    private const int ScrapCount = 44;

    /// <summary>Final radius of the hole that reveals the reward, in canvas units. Large enough for the hole to fill the window.</summary>
    private const float MaxHoleRadius = 1500;

    /// <summary>Centre of the level number in the 1920 x 1080 background image.</summary>
    private static readonly SKPoint numberCentre = P(960, 326);

    private static readonly SKPoint feet = P(960, 948);

    private readonly PaperBackground background;
    private Wispling archer = new(Team.You);
    private float elapsedSeconds;

    /// <summary>Size of the hole that reveals the reward, from 0 (no hole) to 1 (the whole window).</summary>
    private float holeSize;

    /// <summary>Rarity of the reward, from 0 to 3. Determines the shape of the hole that reveals it.</summary>
    private int holeRarity;

    private LevelUpIntro(PaperBackground background, Sketch picture)
    {
        this.background = background;
        picture.Drawer = Draw;
    }

    public static LevelUpIntro Build(PageMaker make, RectTransform parent)
    {
        var stage = new SceneObject("Number", parent).Rect.Stretch();
        var background = new SceneObject("Ground", stage).Add(new PaperBackground { World = make.World, Painter = DrawBackground });
        background.Rect.Stretch();
        var frame = new SceneObject("Frame", stage);
        frame.Add<PaperFrame>();
        var picture = new SceneObject("Archer", frame.Rect).Add(new Sketch { Drawer = static (_, _) => { } });
        picture.Rect.Stretch();
        make.Text(frame.Rect, "lbl_levelup", 40, make.World.Tone(0), SKTextAlign.Center).Rect.Place(460, 994, 1000, 60);
        var number = stage.Object.Add(new LevelUpIntro(background, picture));
        stage.Object.Add(new Mask { Hole = number.GetHole });
        return number;
    }

    /// <summary>Starts rendering the background on another thread.</summary>
    public void Prepare() => background.Prepare();

    public void Begin()
    {
        elapsedSeconds = 0;
        holeSize = 0;
        archer = new(Team.You, ProfileManager.Profile.CustomizationProfile.currentCustomization.ToOutfit());
        Bow.Prepare(archer.Outfit.Bow);
        archer.Motion.Play("cheer");
        Object.SetActive(true);
    }

    /// <summary>Reveals the reward behind the intro through a growing hole, then deactivates the intro.</summary>
    /// <param name="rarity">Rarity of the reward, which determines the shape of the hole.</param>
    /// <param name="seconds">Duration of the animation, in seconds.</param>
    public void Reveal(int rarity, float seconds)
    {
        holeRarity = rarity;
        this.Tween(0, 1, seconds, size => holeSize = size, Ease.In, () => Object.SetActive(false));
    }

    protected override void OnFrame()
    {
        elapsedSeconds += Time.Delta;
        archer.Step(Time.Delta, Camp.GetWind(Time.WrappedNow));
    }

    private static void DrawBackground(Paper p)
    {
        p.Canvas.Clear(p.World.Tone(0.6f));
        for (int i = 0; i < 7; i++)
        {
            if (i == 2)
                Scenery.DrawSheet(p, new(5, [Scenery.Hill(P(200, 1050), P(620, 975), feet, P(1300, 975), P(1720, 1050))]));
            Camp.DrawRoundOpening(p, 1 + i * 1.02f, P(960, 560), 470 + i * 92, 520 + i * 44, i);
        }
        p.Grain();
    }

    /// <summary>Returns the outline of the hole that reveals the reward, relative to the top left corner of the page.</summary>
    private SKPath GetHole(Vector2 size)
    {
        float scale = PaperBackground.GetScale(size);
        float radius = holeSize * MaxHoleRadius * scale;
        var centre = P(size.X / 2 + (numberCentre.X - Style.W / 2) * scale, size.Y / 2 + (numberCentre.Y - Style.H / 2) * scale);
        return Halo.GetOutline(centre, radius, radius, holeRarity);
    }

    private void Draw(SKCanvas canvas, Vector2 size)
    {
        using var p = new Paper(canvas, PaperWorld.Camp);
        DrawScraps(p);
        archer.Draw(p, feet, HeadHeight);
    }

    /// <summary>Draws the confetti, which flies outwards and then sinks slowly. Skips any pieces that would cover the archer.</summary>
    private void DrawScraps(Paper p)
    {
        var random = new Random(8);
        float flightProgress = Ease.Out(MathF.Min(1, elapsedSeconds / ScrapFlightSeconds));
        for (int i = 0; i < ScrapCount; i++)
        {
            var direction = Dir(i * 360f / ScrapCount + random.Next(-4, 5));
            float distance = random.Next((int)MinReach, (int)MaxReach) * flightProgress;
            float halfWidth = random.Next(8, 17);
            float angle = random.Next(360);
            float halfHeight = halfWidth * (0.3f + random.NextSingle() * 0.7f);

            var position = numberCentre + Mul(direction, distance) + P(0, 14 * elapsedSeconds * elapsedSeconds);
            bool isAtArcher = position.Y > numberCentre.Y + 200 && MathF.Abs(position.X - feet.X) < 130;
            if (isAtArcher) continue;

            halfHeight *= 0.5f + 0.5f * MathF.Abs(MathF.Cos(elapsedSeconds * 2 + i));
            var scrap = Poly(
                0, P(-halfWidth, -halfHeight), P(halfWidth, -halfHeight * 0.8f), P(halfWidth * 0.9f, halfHeight), P(-halfWidth * 0.8f, halfHeight * 0.9f));
            p.Fill(i % 3 == 0 ? p.World.Tone(3) : Style.Gold, Moved(scrap, position, angle + 40 * elapsedSeconds));
        }
    }
}
