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
/// A new level: the player's archer has thrown its number up like a sun, and tears the old one to pieces. An opening can be cut into all of it, through which one
/// sees what the level brings.
/// </summary>
internal sealed class LevelNumber : UIScript
{
    private const float Head = 78, ScrapSeconds = 1.6f, Opening = 1500, MinReach = 290, MaxReach = 480;
    private const int Scraps = 44;

    private static readonly SKPoint sun = P(960, 326), feet = P(960, 948);

    private readonly PaperBackground ground;
    private Wispling archer = new(Team.You);
    private float time, open;
    private int shape;

    private LevelNumber(PaperBackground ground, Sketch picture)
    {
        this.ground = ground;
        picture.Drawer = Draw;
    }

    public static LevelNumber Build(PageMaker make, RectTransform parent)
    {
        var stage = new SceneObject("Number", parent).Rect.Stretch();
        var ground = new SceneObject("Ground", stage).Add(new PaperBackground { World = make.World, Painter = DrawGround });
        ground.Rect.Stretch();
        var frame = new SceneObject("Frame", stage);
        frame.Add<PaperFrame>();
        var picture = new SceneObject("Archer", frame.Rect).Add(new Sketch { Drawer = static (_, _) => { } });
        picture.Rect.Stretch();
        make.Text(frame.Rect, "lbl_levelup", 40, make.World.Tone(0), SKTextAlign.Center).Rect.Place(460, 994, 1000, 60);
        var number = stage.Object.Add(new LevelNumber(ground, picture));
        stage.Object.Add(new Mask { Hole = number.Cut });
        return number;
    }

    public void Prepare() => ground.Prepare();

    public void Begin()
    {
        (time, open) = (0, 0);
        archer = new(Team.You, ProfileManager.Profile.CustomizationProfile.currentCustomization.ToOutfit());
        Bow.Prepare(archer.Outfit.Bow);
        archer.Motion.Play("cheer");
        Object.SetActive(true);
    }

    /// <summary>Light falls in from behind, in the way of a rarity, until nothing is left.</summary>
    public void Open(int rarity, float seconds)
    {
        shape = rarity;
        this.Tween(0, 1, seconds, way => open = way, Ease.In, () => Object.SetActive(false));
    }

    protected override void OnFrame()
    {
        time += Time.Delta;
        archer.Step(Time.Delta, Camp.Wind(Time.Now));
    }

    private static void DrawGround(Paper p)
    {
        p.Canvas.Clear(p.World.Tone(0.6f));
        for (int i = 0; i < 7; i++)
        {
            if (i == 2) Scenery.Lay(p, new(5, [Scenery.Hill(P(200, 1050), P(620, 975), feet, P(1300, 975), P(1720, 1050))]));
            Camp.Round(p, 1 + i * 1.02f, P(960, 560), 470 + i * 92, 520 + i * 44, i);
        }
        p.Grain();
    }

    private SKPath Cut(Vector2 size)
    {
        float scale = PaperBackground.ScaleIn(size), reach = open * Opening * scale;
        return Halo.Opening(P(size.X / 2 + (sun.X - Style.W / 2) * scale, size.Y / 2 + (sun.Y - Style.H / 2) * scale), reach, reach, shape);
    }

    private void Draw(SKCanvas canvas, Vector2 size)
    {
        using var p = new Paper(canvas, PaperWorld.Camp);
        DrawScraps(p);
        archer.Draw(p, feet, Head);
    }

    /// <summary>They fly apart and then sink slowly. His place stays clear.</summary>
    private void DrawScraps(Paper p)
    {
        var random = new Random(8);
        float far = Ease.Out(MathF.Min(1, time / ScrapSeconds));
        for (int i = 0; i < Scraps; i++)
        {
            var way = Dir(i * 360f / Scraps + random.Next(-4, 5));
            float reach = random.Next((int)MinReach, (int)MaxReach) * far, edge = random.Next(8, 17), turn = random.Next(360), bent = edge * (0.3f + random.NextSingle() * 0.7f);
            var at = sun + Mul(way, reach) + P(0, 14 * time * time);
            if (at.Y > sun.Y + 200 && MathF.Abs(at.X - feet.X) < 130) continue;
            bent *= 0.5f + 0.5f * MathF.Abs(MathF.Cos(time * 2 + i));
            var scrap = Poly(0, P(-edge, -bent), P(edge, -bent * 0.8f), P(edge * 0.9f, bent), P(-edge * 0.8f, bent * 0.9f));
            p.Fill(i % 3 == 0 ? p.World.Tone(3) : Style.Gold, Moved(scrap, at, turn + 40 * time));
        }
    }
}
