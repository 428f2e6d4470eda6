using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Ui;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Progression;

/// <summary>
/// The film of a new season, a function of its time: the season's world is lit sheet by sheet from its lamp outwards, the player's archer walks in, three prizes rise
/// from behind the hill in their halos, the rarest last, then its name.
/// </summary>
public sealed class SeasonFilm : Graphic
{
    public const float Length = 8;

    private const string Template = "Video/Season";

    private const float FirstSheet = 0.5f, SheetSeconds = 0.33f, Enters = 2.2f, Stops = 4.5f, FirstPrize = 4.6f, PrizeGap = 0.6f, Rises = 0.7f, NameAt = 6.9f;

    /// <summary>The landmark wakes for the rarest prize, and stays awake.</summary>
    private const float Awake = 2.9f;

    private const float Head = 122, Outside = 180, MinMargin = 245, PrizeRoom = 210, StrideWidth = 264, Breeze = 0.3f, Wind = -0.7f;
    private const float PrizeSize = 112, HaloSize = 132, Behind = 1150, NameLeft = 96, NameSize = 130, NameWidth = 1240;

    private static readonly SKPoint stand = P(330, 870), middle = P(Style.W / 2, Style.H / 2);

    /// <summary>The rarest comes last, and highest.</summary>
    private static readonly SKPoint[] places = [P(668, 460), P(1346, 460), P(1003, 312)];

    private readonly PaperWorld world, night;
    private readonly Step[] steps;
    private readonly Dictionary<(Depth? Layer, bool IsLit), PreparedPicture> land = [];
    private readonly List<Gift> gifts = [];
    private readonly Wispling archer;
    private readonly Label name;
    private Vector2 painted;
    private int heard;
    private bool isStanding;

    private SeasonFilm(BpSeasonSettings season, Label name)
    {
        (world, this.name) = (SeasonPaper.Of(season), name);
        night = world.Night();
        steps = [.. FindSteps(world.Scenery.Sheets.Length)];
        archer = new(Team.You, ProfileManager.Profile.CustomizationProfile.currentCustomization.ToOutfit());
        Bow.Prepare(archer.Outfit.Bow);
        foreach (var prize in FindPrizes(season)) gifts.Add(new(prize, world));
    }

    /// <summary>Seconds since it began.</summary>
    public float Seconds { get; private set; }

    /// <summary>All of it is painted, or nobody sees it.</summary>
    public bool IsReady => !Stage.Renderer.IsShown || (painted == Rect.Size && land.Values.Concat(gifts.SelectMany(static gift => gift.Pictures)).All(static picture => picture.IsReady));

    public bool IsPlaying { get; set; }

    /// <summary>So many steps are lit.</summary>
    private int Lit => (int)Math.Clamp((Seconds - FirstSheet) / SheetSeconds, 0, steps.Length);

    public static void Register() => Templates.Register(Template, static parent => Build((RectTransform)parent!, BattlePassManager.CurrentSeasonSettings!));

    private static SceneObject Build(RectTransform parent, BpSeasonSettings season)
    {
        var film = new SceneObject(nameof(SeasonFilm), parent);
        film.Rect.Stretch();
        var make = new PageMaker(SeasonPaper.Of(season));
        var name = make.Text(film.Rect, season.NameKey, NameSize, make.World.Tone(0));
        name.Rect.Pivot = default;
        name.Rect.Anchor(0, 0).AnchoredPosition = new(NameLeft, Style.H - MenuParts.Row - MenuParts.Size);
        name.Rect.SizeDelta = new(NameWidth, MenuParts.Size);
        name.Object.SetActive(false);
        film.Add(new SeasonFilm(season, name));
        return film;
    }

    /// <summary>Three of what it has to wear, of as many rarities as there are, the rarest last.</summary>
    private static IEnumerable<Prize> FindPrizes(BpSeasonSettings season)
    {
        Prize[] all =
        [
            .. season.CustomizationSets.SelectMany(static set => set.CustomizationItems).Select(static item => item.ToRewardData()).OfType<Rewards.CustomizeRewardData>()
                .Select(RewardFace.PrizeOf).OrderByDescending(static prize => prize.Rank),
        ];
        return all.DistinctBy(static prize => prize.Rank).Concat(all).DistinctBy(static prize => prize.Name).Take(places.Length).OrderBy(static prize => prize.Rank);
    }

    protected override void OnFrame()
    {
        if (painted != Rect.Size && Stage.Renderer.IsShown) Paint();
        if (!IsPlaying) return;
        Seconds += Time.Delta;
        name.Object.SetActive(Seconds >= NameAt);
        for (; heard < gifts.Count && Seconds >= FirstPrize + heard * PrizeGap; heard++) SoundManager.PlaySound("BpRewardUnlock");
        if (Seconds >= Enters) MoveArcher();
    }

    protected override void OnDestroyed()
    {
        foreach (var picture in land.Values.Concat(gifts.SelectMany(static gift => gift.Pictures))) picture.Dispose();
    }

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (painted != size) Paint();
        canvas.Translate(size.X / 2, size.Y / 2);
        canvas.Scale(PaperBackground.ScaleIn(size));
        canvas.Translate(-middle.X, -middle.Y);
        using var day = new Paper(canvas, world);
        using var dark = new Paper(canvas, night);
        var moment = new SceneryState(Awake + Seconds, Breeze, Math.Min(Awake, Seconds - FirstPrize - 2 * PrizeGap));
        foreach (var layer in Enum.GetValues<Depth>()) DrawLayer(day, dark, layer, moment);
        for (int i = 0; i < gifts.Count; i++)
            gifts[i].Draw(canvas, FindPlace(i), (Seconds - FirstPrize - i * PrizeGap) / Rises);
        land[(null, Lit == steps.Length)].Draw(canvas);
        if (Seconds >= Enters) archer.Draw(day, P(FindFeet(), stand.Y), Head);
    }

    /// <summary>What is lit, one after the other.</summary>
    private static IEnumerable<Step> FindSteps(int sheets) =>
    [
        new(null, Depth.Sky),                               // the lamp
        .. Enumerable.Range(0, Scenery.InnerSheets).Select(static sheet => new Step(sheet, Depth.Sky)),
        new(null, Depth.Far), new(null, Depth.Landmark),
        .. Enumerable.Range(Scenery.InnerSheets, sheets - Scenery.InnerSheets).Select(static sheet => new Step(sheet, Depth.Clouds)),
        new(null, Depth.Middle, Depth.Near), new(null, Depth.Nearest),
    ];

    private void DrawLayer(Paper day, Paper dark, Depth layer, SceneryState moment)
    {
        var unlit = steps.Skip(Lit).Where(step => step.Layers.Contains(layer)).ToArray();
        if (unlit.Length > 0) Show(dark, false);
        if (!steps.Take(Lit).Any(step => step.Layers.Contains(layer))) return;
        day.Canvas.Save();
        foreach (var step in unlit) day.Canvas.ClipPath(world.Scenery.OpeningOf(step.Sheet!.Value), antialias: true);
        Show(day, true);
        day.Canvas.Restore();

        void Show(Paper paper, bool isLit)
        {
            paper.World.Scenery.Behind(paper, moment, layer);
            land[(layer, isLit)].Draw(paper.Canvas);
            paper.World.Scenery.On(paper, moment, layer);
        }
    }

    /// <summary>Other threads paint it, for the window as it is.</summary>
    private void Paint()
    {
        painted = Rect.Size;
        float scale = PaperBackground.ScaleIn(painted);
        var half = painted / 2 / scale;
        var seen = new SKRect(middle.X - half.X, middle.Y - half.Y, middle.X + half.X, middle.Y + half.Y);
        foreach (var picture in land.Values) picture.Dispose();
        foreach (bool isLit in new[] { false, true })
        {
            foreach (var layer in Enum.GetValues<Depth>()) land[(layer, isLit)] = Prepare(isLit ? world : night, p => Scenery.Layer(p, layer));
            land[(null, isLit)] = Prepare(world, p => DrawHill(p, isLit));
        }
        foreach (var picture in gifts.SelectMany(static gift => gift.Pictures)) picture.Prepare(scale * Canvas.PixelsPerUnit);

        PreparedPicture Prepare(PaperWorld tones, Action<Paper> draw)
        {
            var picture = new PreparedPicture(seen, canvas =>
            {
                using var paper = new Paper(canvas, tones);
                draw(paper);
                paper.Grain();
            });
            picture.Prepare(scale * Canvas.PixelsPerUnit);
            return picture;
        }
    }

    private static void DrawHill(Paper p, bool isLit)
    {
        var hill = Scenery.Hill(P(-900, 960), P(-40, 900), P(300, 872), P(640, 864), P(1000, 876), P(1400, 900), P(1960, 930), P(2820, 960));
        p.Shadow(-10, 8, hill);
        p.Cut(p.World.Tone(7.2f), p.World.Tone(isLit ? 1.5f : 6), P(0, -1), 4, hill);
    }

    /// <summary>In a narrow window the archer and the prizes stand further to the right, so that all of him is seen.</summary>
    private float FindShift() => MathF.Max(0, FindEdge() + MinMargin - stand.X);

    /// <summary>There the prizes also move together, so that the last one is seen, too.</summary>
    private SKPoint FindPlace(int prize)
    {
        float left = places[0].X, width = places[1].X - left, shift = FindShift();
        float room = 2 * middle.X - FindEdge() - PrizeRoom - left - shift;
        return P(left + shift + (places[prize].X - left) * MathF.Min(1, room / width), places[prize].Y);
    }

    private float FindEdge() => middle.X - Rect.Width / 2 / PaperBackground.ScaleIn(Rect.Size);

    /// <summary>He comes in fast, and slows down.</summary>
    private float FindFeet()
    {
        float left = 1 - Math.Clamp((Seconds - Enters) / (Stops - Enters), 0, 1);
        return float.Lerp(stand.X + FindShift(), MathF.Min(0, FindEdge()) - Outside, left * left);
    }

    private void MoveArcher()
    {
        var stride = Stride(FindFeet() / StrideWidth);
        if (Seconds < Stops)
        {
            archer.Step(Time.Delta, Wind, stride);
            return;
        }
        if (!isStanding)
        {
            isStanding = true;
            archer.Motion.TakeOver(stride);
            archer.Motion.Play("hero");
            archer.Motion.Watch = new(560, 440);            // the prizes
        }
        if (Seconds >= NameAt && archer.Motion.Move.Kind != "cheer") archer.Motion.Play("cheer");
        archer.Step(Time.Delta, Wind);
    }

    /// <summary>Two steps while <paramref name="beat"/> grows by 1: his feet stay where he puts them, however fast he is.</summary>
    private static Joints Stride(float beat)
    {
        float swing = MathF.Sin(beat * MathF.Tau), lift = MathF.Cos(beat * MathF.Tau);
        return Rig.Solve(new()
        {
            Y = -2, Lean = 3, Bend = 8, Nod = -8, LArm = 52 - 16 * swing, LReach = 0.8f, LElbow = 1, LWrist = 30, RArm = -14 + 40 * swing, RReach = 0.86f, RElbow = 1,
            LFoot = 54 * swing, LLift = 26 * MathF.Max(0, lift), LToe = 22 * swing, RFoot = -54 * swing, RLift = 26 * MathF.Max(0, -lift), RToe = -22 * swing, Lids = 1,
        });
    }

    /// <param name="Sheet">Of the sky; null for a whole layer and for the lamp.</param>
    private sealed record Step(int? Sheet, params Depth[] Layers);

    /// <summary>A prize and its light, which turns until it has risen.</summary>
    private sealed class Gift
    {
        private const float Turn = 28;

        private readonly PreparedPicture light, thing;

        public Gift(Prize prize, PaperWorld world)
        {
            float radius = HaloSize - 14 * prize.Rank, reach = radius * (1 + 0.2f * prize.Rank) * 1.5f + 16;
            light = Prepare(reach, p =>
            {
                var tones = Rarity.Worlds[prize.Rank];
                for (int i = prize.Rank; i >= 0; i--)
                {
                    float far = radius * (1 + 0.2f * i);
                    var opening = Halo.Opening(default, far, far, prize.Rank, i * 0.5f);
                    p.Shade(8, tones.Tone(4 + i), opening);
                    p.Cut(tones.Tone(0.3f + i * 1.15f), tones.Tone(0), P(0, -1), 2.5f, opening);
                }
            });
            thing = Prepare(PrizeSize * 2, p => prize.Draw(p, default, PrizeSize));

            PreparedPicture Prepare(float reach, Action<Paper> draw) => new(new(-reach, -reach, reach, reach), canvas =>
            {
                using var paper = new Paper(canvas, world);
                draw(paper);
            });
        }

        public PreparedPicture[] Pictures => [light, thing];

        /// <param name="way">From behind the hill, where it is at 0.</param>
        public void Draw(SKCanvas canvas, SKPoint place, float way)
        {
            if (way <= 0) return;
            way = 1 - MathF.Pow(1 - MathF.Min(1, way), 3);
            canvas.Save();
            canvas.Translate(place.X, float.Lerp(Behind, place.Y, way));
            canvas.Save();
            if (way < 1) canvas.RotateDegrees((way - 1) * Turn);
            light.Draw(canvas);
            canvas.Restore();
            thing.Draw(canvas);
            canvas.Restore();
        }
    }
}
