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
/// The cutscene that introduces a new battle pass season. The scenery lights up from its light source outwards, and the player's archer
/// walks in. Then three prizes rise from behind a hill, the rarest last, and the season's name appears.
/// </summary>
public sealed class SeasonFilm : Graphic
{
    /// <summary>Duration of the cutscene, in seconds.</summary>
    public const float Length = 8;

    private const string Template = "Video/Season";

    /// <summary>Event times, in seconds from the start of the cutscene.</summary>
    private const float FirstStepTime = 0.5f, ArcherEnterTime = 2.2f, ArcherStopTime = 4.5f, FirstPrizeTime = 4.6f, NameTime = 6.9f;

    /// <summary>Delays between the scenery's lighting steps and between the prizes, in seconds.</summary>
    private const float StepInterval = 0.33f, PrizeInterval = 0.6f;

    /// <summary>Time that each prize takes to rise into view, in seconds.</summary>
    private const float PrizeRiseSeconds = 0.7f;

    /// <summary>
    /// Time after which the reaction of the background's landmark is frozen, in seconds from its start. The landmark reacts to the rarest
    /// prize as it does to a headshot in battle. The reaction stops just before its end, because the landmark would otherwise return to
    /// normal.
    /// </summary>
    private const float MaxReactionTime = 2.9f;

    /// <summary>Height of the archer's head, in units of the 1920 × 1080 background.</summary>
    private const float HeadHeight = 122;

    /// <summary>How far outside the left edge of the window the archer starts, in units of the 1920 × 1080 background.</summary>
    private const float EntryDistance = 180;

    /// <summary>
    /// Minimum distance from the left edge of the window to the archer's final position, in units of the 1920 × 1080 background.
    /// </summary>
    private const float MinMargin = 245;

    /// <summary>
    /// Minimum distance from the right edge of the window to the prizes' final positions, in units of the 1920 × 1080 background.
    /// </summary>
    private const float PrizeMargin = 210;

    /// <summary>Distance that the archer covers in one walk cycle of two steps, in units of the 1920 × 1080 background.</summary>
    private const float StrideLength = 264;

    /// <summary>Wind acting on the scenery and on the archer, from -1 (left) to 1 (right).</summary>
    private const float SceneryWind = 0.3f, ArcherWind = -0.7f;

    private const float PrizeSize = 112, HaloSize = 132, NameLeft = 96, NameSize = 130, NameWidth = 1240;

    /// <summary>Initial y coordinate of the prizes, hidden behind the hill, in units of the 1920 × 1080 background.</summary>
    private const float PrizeStartY = 1150;

    private static readonly SKPoint archerPosition = P(330, 870), centre = P(Style.W / 2, Style.H / 2);

    /// <summary>
    /// Final positions of the prizes, in units of the 1920 × 1080 background. The last and highest one belongs to the rarest prize.
    /// </summary>
    private static readonly SKPoint[] prizePositions = [P(668, 460), P(1346, 460), P(1003, 312)];

    private readonly PaperWorld world, night;
    private readonly Step[] steps;

    /// <summary>Pre-rendered images of the scenery layers, unlit and lit. The layer is null for the hill in the foreground.</summary>
    private readonly Dictionary<(Depth? Layer, bool IsLit), PreparedPicture> sceneryPictures = [];
    private readonly List<RisingPrize> risingPrizes = [];
    private readonly Wispling archer;
    private readonly Label name;
    private Vector2 paintedSize;
    private int playedSoundCount;
    private bool isStanding;

    private SeasonFilm(BpSeasonSettings season, Label name)
    {
        (world, this.name) = (SeasonWorlds.GetWorld(season), name);
        night = world.Night();
        steps = [.. FindSteps(world.Scenery.SkySheets.Length)];
        archer = new(Team.You, ProfileManager.Profile.CustomizationProfile.currentCustomization.ToOutfit());
        Bow.Prepare(archer.Outfit.Bow);
        foreach (var prize in FindPrizes(season)) risingPrizes.Add(new(prize, world));
    }

    /// <summary>Playback position, in seconds from the start of the cutscene.</summary>
    public float Seconds { get; private set; }

    /// <summary>Whether all images are ready and the cutscene can start. Always true if the game runs headless.</summary>
    public bool IsReady
    {
        get
        {
            if (!Stage.Renderer.IsShown) return true;
            return paintedSize == Rect.Size
                && sceneryPictures.Values
                    .Concat(risingPrizes.SelectMany(static gift => gift.Pictures))
                    .All(static picture => picture.IsReady);
        }
    }

    public bool IsPlaying { get; set; }

    /// <summary>Number of lighting steps completed so far. Each step lights up part of the scenery.</summary>
    private int LitStepCount => (int)Math.Clamp((Seconds - FirstStepTime) / StepInterval, 0, steps.Length);

    public static void Register() => Templates.Register(Template, static parent => Build((RectTransform)parent!, BattlePassManager.CurrentSeasonSettings!));

    private static SceneObject Build(RectTransform parent, BpSeasonSettings season)
    {
        var film = new SceneObject(nameof(SeasonFilm), parent);
        film.Rect.Stretch();
        var make = new PageMaker(SeasonWorlds.GetWorld(season));

        var name = make.Text(film.Rect, season.NameKey, NameSize, make.World.Tone(0));
        name.Rect.Pivot = default;
        name.Rect.Anchor(0, 0).AnchoredPosition = new(NameLeft, Style.H - MenuParts.RowTop - MenuParts.RowHeight);
        name.Rect.SizeDelta = new(NameWidth, MenuParts.RowHeight);
        name.Object.SetActive(false);
        film.Add(new SeasonFilm(season, name));
        return film;
    }

    /// <summary>Returns three of the season's customisation items, the rarest last. Prefers items of different rarities.</summary>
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
            .Take(prizePositions.Length)
            .OrderBy(static prize => prize.Rank);
    }

    protected override void OnFrame()
    {
        if (paintedSize != Rect.Size && Stage.Renderer.IsShown) PreparePictures();
        if (!IsPlaying) return;

        Seconds += Time.Delta;
        name.Object.SetActive(Seconds >= NameTime);
        while (playedSoundCount < risingPrizes.Count && Seconds >= FirstPrizeTime + playedSoundCount * PrizeInterval)
        {
            SoundManager.PlaySound("BpRewardUnlock");
            playedSoundCount++;
        }
        if (Seconds >= ArcherEnterTime) MoveArcher();
    }

    protected override void OnDestroyed()
    {
        foreach (var picture in sceneryPictures.Values.Concat(risingPrizes.SelectMany(static gift => gift.Pictures))) picture.Dispose();
    }

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (paintedSize != size) PreparePictures();
        canvas.Translate(size.X / 2, size.Y / 2);
        canvas.Scale(PaperBackground.GetScale(size));
        canvas.Translate(-centre.X, -centre.Y);

        using var day = new Paper(canvas, world);
        using var dark = new Paper(canvas, night);
        var moment = new SceneryState(MaxReactionTime + Seconds, SceneryWind, Math.Min(MaxReactionTime, Seconds - FirstPrizeTime - 2 * PrizeInterval));

        foreach (var layer in Enum.GetValues<Depth>()) DrawLayer(day, dark, layer, moment);
        for (int i = 0; i < risingPrizes.Count; i++)
            risingPrizes[i].Draw(canvas, GetPrizePosition(i), (Seconds - FirstPrizeTime - i * PrizeInterval) / PrizeRiseSeconds);
        sceneryPictures[(null, LitStepCount == steps.Length)].Draw(canvas);
        if (Seconds >= ArcherEnterTime) archer.Draw(day, P(GetArcherX(), archerPosition.Y), HeadHeight);
    }

    /// <summary>Returns the steps in which the scenery lights up, from its light source outwards.</summary>
    /// <param name="sheets">Number of paper sheets that make up the sky.</param>
    private static IEnumerable<Step> FindSteps(int sheets) =>
    [
        new(null, Depth.Sky),                               // the lamp
        .. Enumerable.Range(0, Scenery.InnerSheets).Select(static sheet => new Step(sheet, Depth.Sky)),
        new(null, Depth.Far), new(null, Depth.Landmark),
        .. Enumerable.Range(Scenery.InnerSheets, sheets - Scenery.InnerSheets).Select(static sheet => new Step(sheet, Depth.OuterSky)),
        new(null, Depth.Middle, Depth.Near), new(null, Depth.Nearest),
    ];

    /// <summary>Draws a scenery layer unlit, then draws the parts that are already lit on top.</summary>
    private void DrawLayer(Paper day, Paper dark, Depth layer, SceneryState moment)
    {
        var unlit = steps.Skip(LitStepCount).Where(step => step.Layers.Contains(layer)).ToArray();
        if (unlit.Length > 0) Show(dark, false);
        if (!steps.Take(LitStepCount).Any(step => step.Layers.Contains(layer))) return;

        day.Canvas.Save();
        foreach (var step in unlit) day.Canvas.ClipPath(world.Scenery.GetOpening(step.Sheet!.Value), antialias: true);
        Show(day, true);
        day.Canvas.Restore();

        void Show(Paper paper, bool isLit)
        {
            paper.World.Scenery.DrawBehind(paper, moment, layer);
            sceneryPictures[(layer, isLit)].Draw(paper.Canvas);
            paper.World.Scenery.DrawInFront(paper, moment, layer);
        }
    }

    /// <summary>Starts painting all images on background threads, at the resolution that fits the window.</summary>
    private void PreparePictures()
    {
        paintedSize = Rect.Size;
        float scale = PaperBackground.GetScale(paintedSize);
        var half = paintedSize / 2 / scale;
        var seen = new SKRect(centre.X - half.X, centre.Y - half.Y, centre.X + half.X, centre.Y + half.Y);
        foreach (var picture in sceneryPictures.Values) picture.Dispose();

        foreach (bool isLit in new[] { false, true })
        {
            foreach (var layer in Enum.GetValues<Depth>())
                sceneryPictures[(layer, isLit)] = Prepare(isLit ? world : night, p => Scenery.DrawLayer(p, layer, cloudTime: 0));
            sceneryPictures[(null, isLit)] = Prepare(world, p => DrawHill(p, isLit));
        }

        foreach (var picture in risingPrizes.SelectMany(static gift => gift.Pictures)) picture.Prepare(scale * Canvas.PixelsPerUnit);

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
    /// Returns how far the archer and the prizes are shifted to the right in a narrow window, so that the whole archer is visible.
    /// </summary>
    private float GetShift() => MathF.Max(0, GetLeftEdge() + MinMargin - archerPosition.X);

    /// <summary>
    /// Returns the final position of the prize with the given index. In a narrow window, the prizes move closer together so that the last
    /// one is visible.
    /// </summary>
    private SKPoint GetPrizePosition(int prize)
    {
        float left = prizePositions[0].X, width = prizePositions[1].X - left, shift = GetShift();
        float availableWidth = 2 * centre.X - GetLeftEdge() - PrizeMargin - left - shift;
        return P(left + shift + (prizePositions[prize].X - left) * MathF.Min(1, availableWidth / width), prizePositions[prize].Y);
    }

    /// <summary>
    /// Returns the x coordinate of the window's left edge, in units of the 1920 × 1080 background. It is negative in a wide window.
    /// </summary>
    private float GetLeftEdge() => centre.X - Rect.Width / 2 / PaperBackground.GetScale(Rect.Size);

    /// <summary>Returns the archer's current x coordinate. The archer enters fast and slows down.</summary>
    private float GetArcherX()
    {
        float left = 1 - Math.Clamp((Seconds - ArcherEnterTime) / (ArcherStopTime - ArcherEnterTime), 0, 1);
        return float.Lerp(archerPosition.X + GetShift(), MathF.Min(0, GetLeftEdge()) - EntryDistance, left * left);
    }

    private void MoveArcher()
    {
        var stride = Stride(GetArcherX() / StrideLength);
        if (Seconds < ArcherStopTime)
        {
            archer.Step(Time.Delta, ArcherWind, stride);
            return;
        }

        if (!isStanding)
        {
            isStanding = true;
            archer.Motion.TakeOver(stride);
            archer.Motion.Play("hero");
            archer.Motion.LookTarget = new(560, 440);       // the prizes
        }

        if (Seconds >= NameTime && archer.Motion.Move.Kind != "cheer") archer.Motion.Play("cheer");
        archer.Step(Time.Delta, ArcherWind);
    }

    /// <summary>Returns the archer's pose at a point in the walk cycle. Each cycle has two steps.</summary>
    /// <param name="beat">
    /// Number of cycles so far, calculated from the distance covered. This keeps the feet from sliding at any speed.
    /// </param>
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

    /// <summary>A part of the scenery that lights up in one step.</summary>
    /// <param name="Sheet">Index of a single paper sheet of the sky, or null for the light source and for whole layers.</param>
    /// <param name="Layers">Layers that light up, or the layer that contains the sheet.</param>
    private sealed record Step(int? Sheet, params Depth[] Layers);

    /// <summary>A prize with a halo that rotates until the prize has fully risen.</summary>
    private sealed class RisingPrize
    {
        /// <summary>Angle by which the halo rotates while the prize rises, in degrees.</summary>
        private const float HaloTurn = 28;

        private readonly PreparedPicture haloPicture, prizePicture;

        public RisingPrize(Prize prize, PaperWorld world)
        {
            float radius = HaloSize - 14 * prize.Rank, reach = radius * (1 + 0.2f * prize.Rank) * 1.5f + 16;
            haloPicture = Prepare(reach, p =>
            {
                var tones = Rarity.Worlds[prize.Rank];
                for (int i = prize.Rank; i >= 0; i--)
                {
                    float far = radius * (1 + 0.2f * i);
                    var opening = Halo.GetOutline(default, far, far, prize.Rank, i * 0.5f);
                    p.ShadowInColor(8, tones.Tone(4 + i), opening);
                    p.Cut(tones.Tone(0.3f + i * 1.15f), tones.Tone(0), P(0, -1), 2.5f, opening);
                }
            });
            prizePicture = Prepare(PrizeSize * 2, p => prize.Draw(p, default, PrizeSize));

            PreparedPicture Prepare(float reach, Action<Paper> draw) => new(new(-reach, -reach, reach, reach), canvas =>
            {
                using var paper = new Paper(canvas, world);
                draw(paper);
            });
        }

        public PreparedPicture[] Pictures => [haloPicture, prizePicture];

        /// <summary>Draws the prize as it rises from behind the hill.</summary>
        /// <param name="canvas">Canvas to draw on.</param>
        /// <param name="target">Final position of the prize.</param>
        /// <param name="progress">Progress from 0 (hidden) to 1 (risen). Other values are clamped.</param>
        public void Draw(SKCanvas canvas, SKPoint target, float progress)
        {
            if (progress <= 0) return;
            progress = 1 - MathF.Pow(1 - MathF.Min(1, progress), 3);

            canvas.Save();
            canvas.Translate(target.X, float.Lerp(PrizeStartY, target.Y, progress));
            canvas.Save();
            if (progress < 1) canvas.RotateDegrees((progress - 1) * HaloTurn);
            haloPicture.Draw(canvas);
            canvas.Restore();
            prizePicture.Draw(canvas);
            canvas.Restore();
        }
    }
}
