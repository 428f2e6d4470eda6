using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Many small pictures that fly out of an object: sparks, dust, glitter. Lengths are units of the world, angles degrees, anticlockwise from the
/// object's x axis. It starts with its object unless <see cref="PlaysAtOnce"/> is off.
/// </summary>
public sealed class Particles : Drawable
{
    private const int Step = 64;
    private static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear, SKMipmapMode.Nearest);
    private static readonly Lazy<SKImage> dot = new(DrawDot);
    private readonly List<Particle> all = [];
    private SKRect[] cells = [];
    private SKRotationScaleMatrix[] places = [];
    private SKColor[] colors = [];
    private Random random = new(0);
    private float time, owed;

    /// <summary>What flies, white where it takes its colour; a dot by default.</summary>
    public SKImage? Image { get; init; }

    /// <summary>How many pictures of the same width stand side by side in the image. Each particle takes one.</summary>
    public int Cells { get; init; } = 1;

    public bool PlaysAtOnce { get; init; } = true;

    /// <summary>Seconds of a round; after one round it stops unless it loops.</summary>
    public float Duration { get; set; } = 1;

    public bool Loops { get; set; }

    /// <summary>New ones a second.</summary>
    public float Rate { get; set; }

    /// <summary>So many at once at a time of each round.</summary>
    public IReadOnlyList<(float Time, int Count)> Bursts { get; set; } = [];

    /// <summary>Most that there can be.</summary>
    public int Limit { get; set; } = 1000;

    /// <summary>Size of the box round the object in which they begin.</summary>
    public Vector2 Box { get; set; }

    /// <summary>Seconds that each one lives.</summary>
    public Within Life { get; set; } = 1;

    public Within Direction { get; set; } = (0, 360);

    public Within Speed { get; set; } = 1;

    public Within Size { get; set; } = 0.2f;

    public Within Turn { get; set; }

    /// <summary>Degrees a second.</summary>
    public Within Spin { get; set; }

    /// <summary>What pulls at all of them, such as gravity or wind, in units a second, every second.</summary>
    public Vector2 Force { get; set; }

    /// <summary>The part of its speed that each loses in a second, roughly.</summary>
    public float Drag { get; set; }

    /// <summary>Size over its life (0 to 1), as a factor.</summary>
    public Func<float, float>? Growth { get; set; }

    /// <summary>Colours that each goes through from its beginning to its end.</summary>
    public IReadOnlyList<SKColor> Colors { get; set; } = [SKColors.White, SKColors.White.WithAlpha(0)];

    /// <summary>Multiplies the colours of those that begin from now on.</summary>
    public SKColor Tint { get; set; } = SKColors.White;

    /// <summary>Whether they stay where they are when their object moves on.</summary>
    public bool LeavesThemBehind { get; set; } = true;

    /// <summary>Speed of time for them.</summary>
    public float Pace { get; set; } = 1;

    public SKBlendMode BlendMode { get; set; } = SKBlendMode.SrcOver;

    /// <summary>New ones begin.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>Some are still in the air, or more will come.</summary>
    public bool IsAlive => IsPlaying || all.Count > 0;

    protected internal override Matrix4x4 Plane => LeavesThemBehind ? Matrix4x4.CreateTranslation(0, 0, Transform.Position.Z) : base.Plane;

    /// <summary>Begins a new round.</summary>
    public void Play()
    {
        IsPlaying = true;
        time = owed = 0;
        EmitBursts(-1, 0);
    }

    /// <summary>No new ones; those in the air fly on.</summary>
    public void Stop() => IsPlaying = false;

    public void Clear() => all.Clear();

    public void Emit(int count)
    {
        for (int i = 0; i < count && all.Count < Limit; i++) all.Add(Begin());
    }

    protected internal override void OnCreated() => random = new Random((int)CreationNumber);

    protected internal override void OnEnabled()
    {
        if (PlaysAtOnce) Play();
    }

    protected internal override void OnDisabled()
    {
        Stop();
        Clear();
    }

    protected internal override void OnFrame()
    {
        float seconds = Time.Delta * Pace;
        float kept = MathF.Exp(-Drag * seconds);
        for (int i = all.Count - 1; i >= 0; i--)
        {
            var it = all[i];
            it.Age += seconds;
            if (it.Age >= it.Life) { all.RemoveAt(i); continue; }
            it.Velocity = (it.Velocity + Force * seconds) * kept;
            it.At += it.Velocity * seconds;
            it.Turn += it.Spin * seconds;
            all[i] = it;
        }
        if (IsPlaying) Emit(seconds);
    }

    private void Emit(float seconds)
    {
        float former = time;
        time += seconds;
        EmitBursts(former, time);
        owed += Rate * seconds;
        Emit((int)owed);
        owed -= (int)owed;
        if (time < Duration) return;
        if (!Loops) { Stop(); return; }
        time %= Duration;
        EmitBursts(-1, time);
    }

    private void EmitBursts(float after, float until)
    {
        foreach (var (at, count) in Bursts)
            if (at > after && at <= until && at < Duration) Emit(count);
    }

    private Particle Begin()
    {
        var at = new Vector3(Box * new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f), 0);
        var way = new Vector3(Angles.Direction(Direction.Pick(random)) * Speed.Pick(random), 0);
        if (LeavesThemBehind) (at, way) = (Transform.ToWorld(at), Vector3.Transform(way, Transform.Rotation));
        return new Particle
        {
            At = new(at.X, at.Y), Velocity = new(way.X, way.Y), Life = Life.Pick(random), Size = Size.Pick(random), Turn = Turn.Pick(random), Spin = Spin.Pick(random),
            Cell = random.Next(Cells), Tint = Tint,
        };
    }

    protected internal override void Draw(SKCanvas canvas)
    {
        if (all.Count == 0) return;
        var image = Image ?? dot.Value;
        float width = (float)image.Width / Cells;
        MakeRoom();
        for (int i = 0; i < all.Count; i++)
        {
            var it = all[i];
            float part = it.Age / it.Life, scale = it.Size * (Growth?.Invoke(part) ?? 1) * PixelsPerUnit / width;
            cells[i] = SKRect.Create(it.Cell * width, 0, width, image.Height);
            places[i] = SKRotationScaleMatrix.CreateDegrees(scale, -it.Turn, it.At.X * PixelsPerUnit, -it.At.Y * PixelsPerUnit, width / 2, image.Height / 2f);
            colors[i] = ColorAt(part, it.Tint);
        }
        using var paint = new SKPaint { BlendMode = BlendMode };
        canvas.DrawAtlas(image, cells, places, colors, SKBlendMode.Modulate, smooth, paint);
    }

    /// <summary>The canvas takes whole arrays, so they grow by steps; what is left over has no size.</summary>
    private void MakeRoom()
    {
        int wanted = (all.Count + Step - 1) / Step * Step;
        if (cells.Length != wanted) (cells, places, colors) = (new SKRect[wanted], new SKRotationScaleMatrix[wanted], new SKColor[wanted]);
        else Array.Clear(places, all.Count, wanted - all.Count);
    }

    private SKColor ColorAt(float part, SKColor tint)
    {
        float place = part * (Colors.Count - 1);
        int index = Math.Min((int)place, Colors.Count - 1);
        var (a, b) = (Colors[index], Colors[Math.Min(index + 1, Colors.Count - 1)]);
        float t = place - index;
        return new(Mix(a.Red, b.Red, tint.Red), Mix(a.Green, b.Green, tint.Green), Mix(a.Blue, b.Blue, tint.Blue), Mix(a.Alpha, b.Alpha, tint.Alpha));

        byte Mix(byte from, byte to, byte by) => (byte)((from + (to - from) * t) * by / 255);
    }

    private static SKImage DrawDot()
    {
        using var surface = SKSurface.Create(new SKImageInfo(64, 64));
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
        surface.Canvas.DrawCircle(32, 32, 31, paint);
        return surface.Snapshot();
    }

    private struct Particle
    {
        public Vector2 At, Velocity;
        public float Age, Life, Size, Turn, Spin;
        public int Cell;
        public SKColor Tint;
    }
}
