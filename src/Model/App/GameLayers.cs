using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>The layers of the game's objects, and the sets of them that shots, bots and effects look for.</summary>
public static class GameLayers
{
    public const int DefaultLayer = Layers.Default;
    public const int IgnoreRaycast = Layers.IgnoreRaycast;

    public static readonly int HitBox = Register(8, "HitBox");
    public static readonly int Geometry = Register(9, "Geometry");
    public static readonly int ExplHitBox = Register(10, "ExplHitBox");
    public static readonly int Obstacle = Register(11, "Obstacle");
    public static readonly int BirdAndRT = Register(12, "BirdAndRT");
    public static readonly int Shield = Register(13, "Shield");
    public static readonly int BottomHitBox = Register(14, "BottomHitBox");
    public static readonly int Hat = Register(15, "Hat");
    public static readonly int Fish = Register(16, "Fish");
    public static readonly int AITarget = Register(17, "AITarget");
    public static readonly int Front = Register(18, "Front");
    public static readonly int Arrow = Register(19, "Arrow");
    public static readonly int Bones = Register(20, "Bones");

    /// <summary>What lies behind the battle, seen through a lens of its own.</summary>
    public static readonly int Back = Register(21, "Back");

    public static readonly int HitBoxGeometryMask = new BitMask(HitBox, Geometry);
    public static readonly int AITargetGeometryMask = new BitMask(AITarget, Geometry);
    public static readonly int GeometryObstacleBirdAITargetMask = new BitMask(Geometry, Obstacle, BirdAndRT, AITarget);
    public static readonly int GeometryObstacleAITargetMask = new BitMask(Geometry, Obstacle, AITarget);
    public static readonly int HitBoxGeometryObstacleBirdShieldMask = new BitMask(HitBox, Geometry, Obstacle, BirdAndRT, Shield);
    public static readonly int ExplHitBoxBirdObstacleMask = new BitMask(ExplHitBox, BirdAndRT, Obstacle);
    public static readonly int ExplHitBoxGeometryObstacleBirdShieldMask = new BitMask(ExplHitBox, Geometry, Obstacle, BirdAndRT, Shield);
    public static readonly int BottomHitBoxMask = new BitMask(BottomHitBox);
    public static readonly int ExplHitBoxBottomHitBoxMask = new BitMask(ExplHitBox, BottomHitBox);
    public static readonly int HitBoxGeometryObstacleBirdShieldHatMask = new BitMask(HitBox, Geometry, Obstacle, BirdAndRT, Shield, Hat);
    public static readonly int HitBoxShieldHatMask = new BitMask(HitBox, Shield, Hat);

    /// <summary>
    /// Which layers bump into each other. Whatever is only there to be hit bumps into nothing, birds only into the ground and each other, and loose things only
    /// into the ground and obstacles.
    /// </summary>
    public static void SetCollisions(Physics physics)
    {
        ReadOnlySpan<int> hitBoxes = [IgnoreRaycast, HitBox, ExplHitBox, BottomHitBox, AITarget], loose = [Shield, Hat, Arrow, Bones];
        for (int layer = 0; layer < 32; layer++)
        {
            foreach (int box in hitBoxes) physics.SetCollision(box, layer, false);
            physics.SetCollision(BirdAndRT, layer, layer == Geometry || layer == BirdAndRT);
            foreach (int thing in loose) physics.SetCollision(thing, layer, layer is Layers.Default || layer == Geometry || layer == Obstacle);
        }
    }

    private static int Register(int number, string name)
    {
        Layers.Register(number, name);
        return number;
    }
}
