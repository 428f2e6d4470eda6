/*
 * Registers trail templates by path, and a starting arrow then creates the one that the current
 * environment names as its own child.
 */
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Progression;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>Adds the current season's particle trail to an arrow, if the season has one.</summary>
public sealed class ArrowTrailSpecialEffect : Script
{
    public static void Register()
    {
        Register("Embers", Wake.Embers);
        Register("ArrowFlakes", Wake.Flakes);
    }

    protected override void OnStarted()
    {
        // Must be the full template path, such as Environment/Embers; null or empty means no
        // trail.
        if (EnvironmentManager.Current.ArrowTrail is { Length: > 0 } trail) Templates.Create(trail, Transform);
    }

    /// <summary>
    /// The lambda runs per created trail, giving each its own ArrowWake.
    /// </summary>
    private static void Register(string name, Action<Paper, Arrow.Flight, float, float> draw) => Templates.Register($"Environment/{name}", parent =>
    {
        var trail = new SceneObject(name, parent);
        trail.Add(new ArrowWake(draw));
        return trail;
    });
}
