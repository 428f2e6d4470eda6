using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>A jointed doll that can be pushed around by hits.</summary>
public sealed class DollController(IReadOnlyList<DollController.Container> nodes) : Script
{
    /// <summary>Pushes one part of the doll. Does nothing if the index is too high.</summary>
    public void Push(int node, Vector2 force)
    {
        if (node < nodes.Count) nodes[node].Body.AddImpulse(force * nodes[node].ForceWeight);
    }

    /// <summary>Returns one part of the doll, or the first one if the index is too high.</summary>
    public Transform GetNode(int node) => nodes[node < nodes.Count ? node : 0].Body.Transform;

    /// <summary>One part of the doll.</summary>
    /// <param name="Body">The part's physics body.</param>
    /// <param name="ForceWeight">Multiplier for the force of a push.</param>
    public readonly record struct Container(Body Body, float ForceWeight);
}
