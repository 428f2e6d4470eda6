using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>Collision layers of the game's objects, and masks that combine several layers.</summary>
public static class GameLayers
{
    public const int DefaultLayer = Layers.Default;
    public const int IgnoreRaycast = Layers.IgnoreRaycast;

    /// <summary>Hit boxes of the archers' individual body parts.</summary>
    public static readonly int HitBox = Register(8, "HitBox");

    /// <summary>Ground and walls.</summary>
    public static readonly int Geometry = Register(9, "Geometry");

    /// <summary>Torso hit boxes of the archers. Explosions and birds hit these instead of individual body parts.</summary>
    public static readonly int ExplHitBox = Register(10, "ExplHitBox");

    public static readonly int Obstacle = Register(11, "Obstacle");

    /// <summary>Birds. Despite the name, nothing else uses this layer.</summary>
    public static readonly int BirdAndRT = Register(12, "BirdAndRT");

    public static readonly int Shield = Register(13, "Shield");

    /// <summary>Hit boxes at the archers' feet, used for fire and ice that spread along the ground.</summary>
    public static readonly int BottomHitBox = Register(14, "BottomHitBox");

    public static readonly int Hat = Register(15, "Hat");
    public static readonly int Fish = Register(16, "Fish");

    /// <summary>Points on the archers that bots aim at.</summary>
    public static readonly int AITarget = Register(17, "AITarget");

    /// <summary>Foreground objects, drawn by a separate camera.</summary>
    public static readonly int Front = Register(18, "Front");

    public static readonly int Arrow = Register(19, "Arrow");

    /// <summary>Ragdolls, debris and other objects that arrows can't hit.</summary>
    public static readonly int Bones = Register(20, "Bones");

    /// <summary>Background objects, drawn by a separate camera.</summary>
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
    /// Defines which layers collide with each other. Hit boxes collide with nothing, so only ray casts and overlap queries find them.
    /// </summary>
    public static void SetCollisions(Physics physics)
    {
        ReadOnlySpan<int> hitBoxLayers = [IgnoreRaycast, HitBox, ExplHitBox, BottomHitBox, AITarget];
        ReadOnlySpan<int> looseLayers = [Shield, Hat, Arrow, Bones];
        for (int layer = 0; layer < 32; layer++)
        {
            foreach (int hitBox in hitBoxLayers) physics.SetCollision(hitBox, layer, false);
            physics.SetCollision(BirdAndRT, layer, layer == Geometry || layer == BirdAndRT);
            foreach (int loose in looseLayers) physics.SetCollision(loose, layer, layer is Layers.Default || layer == Geometry || layer == Obstacle);
        }
    }

    private static int Register(int number, string name)
    {
        Layers.Register(number, name);
        return number;
    }
}
