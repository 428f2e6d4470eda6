using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Particle emitter for effects such as sparks, dust or glitter. Lengths are in world units. Angles are in degrees, anticlockwise from the
/// object's x axis.
/// </summary>
public sealed class Particles : Drawable
{
    /// <summary>Increment by which the drawing arrays grow and shrink, in particles.</summary>
    private const int ArrayStep = 64;

    private static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear, SKMipmapMode.Nearest);
    private static readonly Lazy<SKImage> dot = new(DrawDot);
    private readonly List<Particle> particles = [];
    private SKRect[] sourceRects = [];
    private SKRotationScaleMatrix[] transforms = [];
    private SKColor[] colors = [];
    private Random random = new(0);

    /// <summary>Time since the start of the current emission cycle, in seconds.</summary>
    private float cycleTime;

    /// <summary>Number of particles that are due but haven't been emitted yet. Fractions carry over to the next frame.</summary>
    private float pendingCount;

    /// <summary>Particle image, which is multiplied by each particle's colour. The default is a white dot.</summary>
    public SKImage? Image { get; init; }

    /// <summary>
    /// Number of equally wide variants side by side in <see cref="Image"/>. Each particle shows one variant, chosen at random.
    /// </summary>
    public int Cells { get; init; } = 1;

    /// <summary>Whether emission starts automatically when the component is enabled.</summary>
    public bool PlaysWhenEnabled { get; init; } = true;

    /// <summary>
    /// Duration of an emission cycle, in seconds. Emission stops after the first cycle unless <see cref="Loops"/> is set.
    /// </summary>
    public float Duration { get; set; } = 1;

    public bool Loops { get; set; }

    /// <summary>Number of particles emitted per second.</summary>
    public float Rate { get; set; }

    /// <summary>Bursts of particles that are emitted all at once. Times are in seconds from the start of each emission cycle.</summary>
    public IReadOnlyList<(float Time, int Count)> Bursts { get; set; } = [];

    /// <summary>Maximum number of particles that exist at the same time.</summary>
    public int Limit { get; set; } = 1000;

    /// <summary>Width and height of the area in which particles spawn, centred on the object, in world units.</summary>
    public Vector2 SpawnArea { get; set; }

    /// <summary>Lifetime of each particle, in seconds.</summary>
    public RandomRange Lifetime { get; set; } = 1;

    /// <summary>Initial direction of each particle, in degrees anticlockwise from the object's x axis.</summary>
    public RandomRange Direction { get; set; } = (0, 360);

    /// <summary>Initial speed of each particle, in world units per second.</summary>
    public RandomRange Speed { get; set; } = 1;

    /// <summary>Base width of each particle, in world units. <see cref="Growth"/> scales it over the particle's lifetime.</summary>
    public RandomRange Size { get; set; } = 0.2f;

    /// <summary>Initial rotation of each particle, in degrees.</summary>
    public RandomRange Rotation { get; set; }

    /// <summary>Rotation speed of each particle, in degrees per second.</summary>
    public RandomRange Spin { get; set; }

    /// <summary>Acceleration applied to all particles, such as gravity or wind, in world units per second squared.</summary>
    public Vector2 Force { get; set; }

    /// <summary>Air resistance. For small values, this is roughly the fraction of a particle's speed that is lost per second.</summary>
    public float Drag { get; set; }

    /// <summary>
    /// Maps the elapsed fraction of a particle's lifetime, from 0 to 1, to its size factor. Null keeps the size constant.
    /// </summary>
    public Func<float, float>? Growth { get; set; }

    /// <summary>Colours that each particle fades through during its lifetime, from first to last.</summary>
    public IReadOnlyList<SKColor> Colors { get; set; } = [SKColors.White, SKColors.White.WithAlpha(0)];

    /// <summary>Tint applied to all <see cref="Colors"/>. Changing the tint only affects new particles.</summary>
    public SKColor Tint { get; set; } = SKColors.White;

    /// <summary>Whether existing particles stay behind when the object moves, rather than moving with it.</summary>
    public bool UsesWorldSpace { get; set; } = true;

    /// <summary>Speed of the simulation. 1 is normal speed, and 2 is twice as fast.</summary>
    public float SimulationSpeed { get; set; } = 1;

    public SKBlendMode BlendMode { get; set; } = SKBlendMode.SrcOver;

    /// <summary>Whether new particles are being emitted.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>Whether any particles are left or more will be emitted.</summary>
    public bool IsAlive => IsPlaying || particles.Count > 0;

    protected internal override Matrix4x4 LocalToWorld => UsesWorldSpace ? Matrix4x4.CreateTranslation(0, 0, Transform.Position.Z) : base.LocalToWorld;

    /// <summary>Starts emitting particles from the beginning of the cycle. Existing particles keep moving.</summary>
    public void Play()
    {
        IsPlaying = true;
        cycleTime = pendingCount = 0;
        EmitBursts(-1, 0);
    }

    /// <summary>Stops emitting new particles. Existing ones keep moving.</summary>
    public void Stop() => IsPlaying = false;

    public void Clear() => particles.Clear();

    public void Emit(int count)
    {
        for (int i = 0; i < count && particles.Count < Limit; i++) particles.Add(CreateParticle());
    }

    protected internal override void OnCreated() => random = new Random((int)CreationNumber);

    protected internal override void OnEnabled()
    {
        if (PlaysWhenEnabled) Play();
    }

    protected internal override void OnDisabled()
    {
        Stop();
        Clear();
    }

    protected internal override void OnFrame()
    {
        float seconds = Time.Delta * SimulationSpeed;
        float speedFactor = MathF.Exp(-Drag * seconds);

        for (int i = particles.Count - 1; i >= 0; i--)
        {
            var particle = particles[i];
            particle.Age += seconds;
            if (particle.Age >= particle.Lifetime)
            {
                particles.RemoveAt(i);
                continue;
            }
            particle.Velocity = (particle.Velocity + Force * seconds) * speedFactor;
            particle.Position += particle.Velocity * seconds;
            particle.Rotation += particle.Spin * seconds;
            particles[i] = particle;
        }

        if (IsPlaying) Emit(seconds);
    }

    /// <summary>Advances the emission cycle and emits the particles that are due.</summary>
    private void Emit(float seconds)
    {
        float previousTime = cycleTime;
        cycleTime += seconds;
        EmitBursts(previousTime, cycleTime);

        pendingCount += Rate * seconds;
        Emit((int)pendingCount);
        pendingCount -= (int)pendingCount;

        if (cycleTime < Duration) return;
        if (!Loops)
        {
            Stop();
            return;
        }
        cycleTime %= Duration;
        EmitBursts(-1, cycleTime);
    }

    /// <summary>Emits the bursts that are due after <paramref name="after"/>, up to and including <paramref name="until"/>.</summary>
    private void EmitBursts(float after, float until)
    {
        foreach (var (burstTime, count) in Bursts)
            if (burstTime > after && burstTime <= until && burstTime < Duration) Emit(count);
    }

    private Particle CreateParticle()
    {
        var position = new Vector3(SpawnArea * new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f), 0);
        var velocity = new Vector3(Angles.Direction(Direction.Pick(random)) * Speed.Pick(random), 0);
        if (UsesWorldSpace)
        {
            position = Transform.ToWorld(position);
            velocity = Vector3.Transform(velocity, Transform.Rotation);
        }

        return new Particle
        {
            Position = new(position.X, position.Y),
            Velocity = new(velocity.X, velocity.Y),
            Lifetime = Lifetime.Pick(random),
            Size = Size.Pick(random),
            Rotation = Rotation.Pick(random),
            Spin = Spin.Pick(random),
            Cell = random.Next(Cells),
            Tint = Tint,
        };
    }

    protected internal override void Draw(SKCanvas canvas)
    {
        if (particles.Count == 0) return;

        var image = Image ?? dot.Value;
        float width = (float)image.Width / Cells;
        ResizeArrays();
        for (int i = 0; i < particles.Count; i++)
        {
            var particle = particles[i];
            float progress = particle.Age / particle.Lifetime;
            float scale = particle.Size * (Growth?.Invoke(progress) ?? 1) * PixelsPerUnit / width;
            sourceRects[i] = SKRect.Create(particle.Cell * width, 0, width, image.Height);
            transforms[i] = SKRotationScaleMatrix.CreateDegrees(
                scale, -particle.Rotation,
                particle.Position.X * PixelsPerUnit, -particle.Position.Y * PixelsPerUnit,
                width / 2, image.Height / 2f);
            colors[i] = ColorAt(progress, particle.Tint);
        }

        using var paint = new SKPaint { BlendMode = BlendMode };
        canvas.DrawAtlas(image, sourceRects, transforms, colors, SKBlendMode.Modulate, smooth, paint);
    }

    /// <summary>
    /// Resizes the drawing arrays for the current number of particles. The arrays are always drawn in full, so the scale of unused entries
    /// is set to 0.
    /// </summary>
    private void ResizeArrays()
    {
        int length = (particles.Count + ArrayStep - 1) / ArrayStep * ArrayStep;
        if (sourceRects.Length != length)
        {
            sourceRects = new SKRect[length];
            transforms = new SKRotationScaleMatrix[length];
            colors = new SKColor[length];
        }
        else
        {
            Array.Clear(transforms, particles.Count, length - particles.Count);
        }
    }

    private SKColor ColorAt(float progress, SKColor tint)
    {
        float position = progress * (Colors.Count - 1);
        int index = Math.Min((int)position, Colors.Count - 1);
        var (a, b) = (Colors[index], Colors[Math.Min(index + 1, Colors.Count - 1)]);
        float t = position - index;
        return new(
            Mix(a.Red, b.Red, tint.Red),
            Mix(a.Green, b.Green, tint.Green),
            Mix(a.Blue, b.Blue, tint.Blue),
            Mix(a.Alpha, b.Alpha, tint.Alpha));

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
        public Vector2 Position, Velocity;
        public float Age, Lifetime, Size, Rotation, Spin;
        public int Cell;
        public SKColor Tint;
    }
}
