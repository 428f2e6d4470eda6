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
/// The film that introduces a new season. The season's scenery lights up from its lamp outwards, and the player's archer walks in. Then
/// three prizes rise from behind a hill, the rarest last, and the season's name appears.
/// </summary>
public sealed class SeasonFilm : Graphic
{
    /// <summary>Duration of the film, in seconds.</summary>
    public const float Length = 8;

    private const string Template = "Video/Season";

    /// <summary>Time of an event, in seconds from the start of the film.</summary>
    private const float FirstSheet = 0.5f, Enters = 2.2f, Stops = 4.5f, FirstPrize = 4.6f, NameAt = 6.9f;

    /// <summary>Interval between two lighting steps, and between two prizes, in seconds.</summary>
    private const float SheetSeconds = 0.33f, PrizeGap = 0.6f;

    /// <summary>Time that a prize takes to rise, in seconds.</summary>
    private const float Rises = 0.7f;

    /// <summary>
    /// Time, in seconds, at which the landmark's reaction to the rarest prize is frozen. The reaction ends after 3 seconds, so the landmark
    /// stays awake.
    /// </summary>
    private const float Awake = 2.9f;

    /// <summary>Height of the archer's head, in canvas units.</summary>
    private const float Head = 122;

    /// <summary>Distance beyond the left edge of the window at which the archer starts, in canvas units.</summary>
    private const float Outside = 180;

    /// <summary>Minimum distance of the archer from the left edge of the window, in canvas units.</summary>
    private const float MinMargin = 245;

    /// <summary>Minimum distance of the prizes from the right edge of the window, in canvas units.</summary>
    private const float PrizeRoom = 210;

    /// <summary>Distance that the archer walks in two steps, in canvas units.</summary>
    private const float StrideWidth = 264;

    /// <summary>Wind from -1 (to the left) to 1 (to the right), for the scenery and for the archer.</summary>
    private const float Breeze = 0.3f, Wind = -0.7f;

    private const float PrizeSize = 112, HaloSize = 132, NameLeft = 96, NameSize = 130, NameWidth = 1240;

    /// <summary>The y coordinate from which the prizes rise. The hill hides them there.</summary>
    private const float Behind = 1150;

    private static readonly SKPoint stand = P(330, 870), middle = P(Style.W / 2, Style.H / 2);

    /// <summary>Where the prizes stop. The rarest prize comes last and rises highest.</summary>
    private static readonly SKPoint[] places = [P(668, 460), P(1346, 460), P(1003, 312)];

    private readonly PaperWorld world, night;
    private readonly Step[] steps;
    /// <summary>Pictures of the scenery's layers, unlit and lit. The layer is null for the hill in front.</summary>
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

    /// <summary>Current position in the film, in seconds.</summary>
    public float Seconds { get; private set; }

    /// <summary>Whether the film can start. Its pictures have to be painted first, unless the game isn't drawing anything.</summary>
    public bool IsReady
    {
        get
        {
            if (!Stage.Renderer.IsShown) return true;
            return painted == Rect.Size && land.Values.Concat(gifts.SelectMany(static gift => gift.Pictures)).All(static picture => picture.IsReady);
        }
    }

    public bool IsPlaying { get; set; }

    /// <summary>Number of steps that are lit.</summary>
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

    /// <summary>Returns three of the season's customization items, the rarest last. Prefers items of different rarities.</summary>
    private static IEnumerable<Prize> FindPrizes(BpSeasonSettings season)
    {
        Prize[] all =
        [
            .. season.CustomizationSets
                .SelectMany(static set => set.CustomizationItems)
                .Select(static item => item.ToRewardData())
                .OfType<Rewards.CustomizeRewardData>()
                .Select(RewardFace.PrizeOf)
                .OrderByDescending(static prize => prize.Rank),
        ];
        return all
            .DistinctBy(static prize => prize.Rank)
            .Concat(all)
            .DistinctBy(static prize => prize.Name)
            .Take(places.Length)
            .OrderBy(static prize => prize.Rank);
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

    /// <summary>Returns the steps in which the scenery is lit, from the lamp outwards.</summary>
    /// <param name="sheets">Number of sheets that make up the sky.</param>
    private static IEnumerable<Step> FindSteps(int sheets) =>
    [
        new(null, Depth.Sky),                               // the lamp
        .. Enumerable.Range(0, Scenery.InnerSheets).Select(static sheet => new Step(sheet, Depth.Sky)),
        new(null, Depth.Far), new(null, Depth.Landmark),
        .. Enumerable.Range(Scenery.InnerSheets, sheets - Scenery.InnerSheets).Select(static sheet => new Step(sheet, Depth.Clouds)),
        new(null, Depth.Middle, Depth.Near), new(null, Depth.Nearest),
    ];

    /// <summary>Draws a layer of the scenery unlit, and then the part of it that is already lit.</summary>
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

    /// <summary>Starts to paint the pictures on other threads, in the size that fits the window.</summary>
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

    /// <summary>
    /// Returns how far the archer and the prizes move to the right in a narrow window, so that the whole archer is visible.
    /// </summary>
    private float FindShift() => MathF.Max(0, FindEdge() + MinMargin - stand.X);

    /// <summary>Returns where a prize stops. In a narrow window, the prizes move closer together so that the last one is visible.</summary>
    private SKPoint FindPlace(int prize)
    {
        float left = places[0].X, width = places[1].X - left, shift = FindShift();
        float room = 2 * middle.X - FindEdge() - PrizeRoom - left - shift;
        return P(left + shift + (places[prize].X - left) * MathF.Min(1, room / width), places[prize].Y);
    }

    /// <summary>Returns the x coordinate of the window's left edge, in canvas units. It is negative in a wide window.</summary>
    private float FindEdge() => middle.X - Rect.Width / 2 / PaperBackground.ScaleIn(Rect.Size);

    /// <summary>Returns the x coordinate of the archer, who comes in fast and slows down.</summary>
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

    /// <summary>
    /// Returns the pose of the walking archer. The archer takes two steps while <paramref name="beat"/> grows by 1, so the feet don't slide
    /// at any speed.
    /// </summary>
    private static Joints Stride(float beat)
    {
        float swing = MathF.Sin(beat * MathF.Tau), lift = MathF.Cos(beat * MathF.Tau);
        return Rig.Solve(new()
        {
            Y = -2, Lean = 3, Bend = 8, Nod = -8, Lids = 1,
            LArm = 52 - 16 * swing, LReach = 0.8f, LElbow = 1, LWrist = 30,
            RArm = -14 + 40 * swing, RReach = 0.86f, RElbow = 1,
            LFoot = 54 * swing, LLift = 26 * MathF.Max(0, lift), LToe = 22 * swing,
            RFoot = -54 * swing, RLift = 26 * MathF.Max(0, -lift), RToe = -22 * swing,
        });
    }

    /// <summary>A part of the scenery that is lit in one step.</summary>
    /// <param name="Sheet">Index of a sheet of the sky, or null for the lamp and for whole layers.</param>
    /// <param name="Layers">Layers that are lit, or the one to which the sheet belongs.</param>
    private sealed record Step(int? Sheet, params Depth[] Layers);

    /// <summary>A prize with a halo, which turns until the prize has risen.</summary>
    private sealed class Gift
    {
        /// <summary>Angle through which the halo turns while the prize rises, in degrees.</summary>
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

        /// <summary>Draws the prize on its way up from behind the hill.</summary>
        /// <param name="canvas">Canvas to draw on.</param>
        /// <param name="place">Where the prize stops.</param>
        /// <param name="way">Progress from 0 (hidden) to 1 (risen). Other values are clamped.</param>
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
