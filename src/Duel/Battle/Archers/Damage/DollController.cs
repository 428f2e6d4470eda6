using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>A doll that hangs together by joints and is pushed about by hits.</summary>
public sealed class DollController(IReadOnlyList<DollController.Container> nodes) : Script
{
    /// <summary>Nothing for a node that the doll doesn't have.</summary>
    public void Push(int node, Vector2 force)
    {
        if (node < nodes.Count) nodes[node].Body.AddImpulse(force * nodes[node].ForceWeight);
    }

    /// <summary>The first for one that the doll doesn't have.</summary>
    public Transform GetNode(int node) => nodes[node < nodes.Count ? node : 0].Body.Transform;

    /// <param name="ForceWeight">How much of a push it takes.</param>
    public readonly record struct Container(Body Body, float ForceWeight);
}
