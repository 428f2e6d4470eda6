using System.Numerics;

namespace Kelthorn.Engine;

internal static class Flattening
{
    /// <summary>
    /// Reduces the 3D transform of a plane to the x, y and w coordinates that a canvas uses. Returns false if the whole plane lies behind
    /// the camera.
    /// </summary>
    public static bool Flatten(this in Matrix4x4 way, out Matrix4x4 flat)
    {
        flat = way;
        flat.M13 = flat.M23 = flat.M43 = flat.M31 = flat.M32 = flat.M34 = 0;
        flat.M33 = 1;
        bool facesCamera = MathF.Abs(way.M14) < 1e-6f * MathF.Abs(way.M44) && MathF.Abs(way.M24) < 1e-6f * MathF.Abs(way.M44);
        if (!facesCamera) return true;

        // All points of the plane have the same w. Dividing by it leaves only scaling and translation, which are drawn much faster.
        float over = 1 / way.M44;
        flat.M11 *= over; flat.M12 *= over;
        flat.M21 *= over; flat.M22 *= over;
        flat.M41 *= over; flat.M42 *= over;
        flat.M14 = flat.M24 = 0;
        flat.M44 = 1;
        return way.M44 > 0;
    }
}
