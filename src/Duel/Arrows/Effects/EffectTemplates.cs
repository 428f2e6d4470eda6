using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Arrows;

/// <summary>Templates for hit particle effects. The particles look like cut paper, so they shrink rather than fade out.</summary>
public static class EffectTemplates
{
    public const string
        Blood = "Prefabs/Arrows/Common/Blood",
        DummyDamage = "Prefabs/Arrows/Common/DummyDamage",
        ShieldDamage = "Prefabs/Arrows/Common/ShieldDamage",
        Dust = "Prefabs/Arrows/Common/Dust",
        Splinters = "Prefabs/Arrows/Common/Splinters",
        Feathers = "Prefabs/Obstacles/Particles/Birds_damage",
        FlyRemains = "Prefabs/Obstacles/Particles/Fly_death",
        DroneDamage = "Prefabs/Obstacles/Particles/Obstacle_drone_damage",
        DroneDestroy = "Prefabs/Obstacles/Particles/Obstacle_drone_destroy",
        FireSparks = "Prefabs/Arrows/FireArrow/Sparks",
        IceDestroy = "Prefabs/Arrows/IceArrow/IceDestroy",
        Needles = "Prefabs/Arrows/ShardArrow/Needles",
        NeedleBits = "Prefabs/Arrows/ShardArrow/NeedleBits";

    /// <summary>Vertical acceleration of falling particles, in world units per second squared.</summary>
    private const float Gravity = -11;

    public static void Register()
    {
        Register(
            Blood,
            new(Bits.Drops, 12, 0.24f, 7, 38, _ => [Element.Blood.Outer, Element.Blood.Middle]),
            new(Bits.Chips, 6, 0.15f, 5, 55, world => [world.Ink]));
        Register(
            DummyDamage,
            new(Bits.Slivers, 12, 0.3f, 6, 50, _ => [Style.Gold, Style.GoldDark]),
            new(Bits.Chips, 4, 0.18f, 4, 60, world => [world.Tone(1)]));
        Register(
            ShieldDamage,
            new(Bits.Slivers, 9, 0.34f, 7, 55, _ => [Style.Wood]),
            new(Bits.Chips, 5, 0.16f, 8, 60, _ => [Element.Iron.Inner, Element.Iron.Middle]));

        Register(
            Dust,
            new(Bits.Puffs, 7, 0.7f, 2.2f, 75, world => [world.Tone(2.6f), world.Tone(3.4f)]) { Falls = false },
            new(Bits.Chips, 9, 0.3f, 6, 50, world => [world.Tone(6.8f), world.Tone(5.6f)]));
        Register(Splinters, new ParticleBurst(Bits.Slivers, 7, 0.3f, 6, 60, world => [world.Tone(0)]));

        Register(
            FlyRemains,
            new(Bits.Slivers, 4, 0.34f, 4, 180, _ => [SKColors.White]),
            new(Bits.Drops, 7, 0.2f, 5, 180, world => [world.Ink]));
        Register(
            DroneDamage,
            new(Bits.Chips, 6, 0.2f, 5, 180, _ => [Element.Iron.Middle, Element.Iron.Outer]),
            new(Bits.Drops, 8, 0.16f, 8, 180, _ => [Element.Spark.Inner, Element.Spark.Middle]));
        Register(
            DroneDestroy,
            new(Bits.Chips, 18, 0.44f, 8, 180, world => [Element.Iron.Middle, Element.Iron.Outer, world.Ink]),
            new(Bits.Slivers, 6, 0.6f, 7, 180, _ => [SKColors.White]),
            new(Bits.Drops, 14, 0.2f, 10, 180, _ => [Element.Spark.Inner, Element.Spark.Middle]),
            new(Bits.Puffs, 8, 0.8f, 2.4f, 180, world => [world.Tone(3.4f), world.Ink]) { Falls = false });

        Register(FireSparks, new ParticleBurst(Bits.Drops, 14, 0.2f, 7, 65, _ => [Element.Fire.Inner, Element.Fire.Middle, Element.Fire.Outer]));
        Register(
            IceDestroy,
            new(Bits.Chips, 16, 0.42f, 7, 85, _ => [Element.Ice.Inner, Element.Ice.Middle]),
            new(Bits.Puffs, 8, 0.5f, 2.6f, 90, _ => [Element.Ice.Inner, Element.Ice.Middle]) { Falls = false });
        Register(Needles, new ParticleBurst(Bits.Slivers, 14, 0.32f, 7, 85, _ => [Element.Needle.Inner, Element.Needle.Middle]));
        Register(NeedleBits, new ParticleBurst(Bits.Slivers, 3, 0.2f, 3, 70, _ => [Element.Needle.Inner, Element.Needle.Middle]));

        Register(
            Feathers,
            new(Bits.Slivers, 14, 0.36f, 4.5f, 180, world => [world.Ink]) { Falls = false },
            new(Bits.Puffs, 6, 0.4f, 2, 180, world => [world.Tone(2.6f)]) { Falls = false });
    }

    private static void Register(string path, params ParticleBurst[] bursts) => Templates.Register(path, parent =>
    {
        var effect = new SceneObject(path[(path.LastIndexOf('/') + 1)..], parent);
        Particles[] all = [.. bursts.Select(burst => burst.AddTo(effect))];
        effect.Add(new VisualParticle
        {
            ActiveTime = 1.2f,
            ApplyColours = world =>
            {
                foreach (var (burst, particles) in bursts.Zip(all)) particles.Colors = burst.Colours(world);
            },
        });
        return effect;
    });

    /// <summary>A burst of similar particles, all emitted at the same moment.</summary>
    /// <param name="Image">Particle image from <see cref="Bits"/>.</param>
    /// <param name="Count">Number of particles.</param>
    /// <param name="Size">Maximum particle size, in world units.</param>
    /// <param name="Speed">Maximum speed, in world units per second.</param>
    /// <param name="Spread">Maximum angle between a particle's direction and the effect's x axis, in degrees.</param>
    /// <param name="Colours">
    /// Returns the colours that each particle fades through during its lifetime, for the given world's palette.
    /// </param>
    private sealed record ParticleBurst(SKImage Image, int Count, float Size, float Speed, float Spread, Func<PaperWorld, SKColor[]> Colours)
    {
        /// <summary>Whether the particles fall to the ground rather than float like dust.</summary>
        public bool Falls { get; init; } = true;

        public Particles AddTo(SceneObject effect) => new SceneObject("Bits", effect.Transform).Add(new Particles
        {
            Image = Image, Cells = Bits.Count, PlaysWhenEnabled = false, Duration = 0.1f, Bursts = [(0, Count)],
            Lifetime = Falls ? (0.45f, 0.95f) : (0.35f, 0.6f), Direction = (-Spread, Spread), Speed = (Speed * 0.25f, Speed), Size = (Size * 0.45f, Size),
            Rotation = (0, 360),
            Spin = Falls ? (-500, 500) : (-60, 60),
            Force = new(0, Falls ? Gravity : 0.6f),
            Drag = Falls ? 0.8f : 2.5f,
            Growth = Falls ? static part => MathF.Min(1, (1 - part) * 4) : static part => MathF.Min(0.5f + part * 2, (1 - part) * 3),
        });
    }
}
