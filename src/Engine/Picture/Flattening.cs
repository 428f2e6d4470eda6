using System.Numerics;

namespace Kelthorn.Engine;

internal static class Flattening
{
    /// <summary>Brings a plane's way to the canvas to what a canvas needs: x, y and w. False when the plane lies wholly behind the camera.</summary>
    public static bool Flatten(this in Matrix4x4 way, out Matrix4x4 flat)
    {
        flat = way;
        flat.M13 = flat.M23 = flat.M43 = flat.M31 = flat.M32 = flat.M34 = 0;
        flat.M33 = 1;
        bool facesCamera = MathF.Abs(way.M14) < 1e-6f * MathF.Abs(way.M44) && MathF.Abs(way.M24) < 1e-6f * MathF.Abs(way.M44);
        if (!facesCamera) return true;
        // One w for the whole plane: it is divided out, as plain scales and shifts are drawn much faster.
        float over = 1 / way.M44;
        flat.M11 *= over; flat.M12 *= over; flat.M21 *= over; flat.M22 *= over; flat.M41 *= over; flat.M42 *= over;
        flat.M14 = flat.M24 = 0;
        flat.M44 = 1;
        return way.M44 > 0;
    }
}
