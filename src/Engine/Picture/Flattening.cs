using System.Numerics;

namespace Kelthorn.Engine;

internal static class Flattening
{
    /// <summary>
    /// Converts the 3D transform of a flat drawing to a matrix that a 2D canvas can use. Returns false if the whole drawing is behind the
    /// camera.
    /// </summary>
    public static bool Flatten(this in Matrix4x4 transform, out Matrix4x4 flat)
    {
        flat = transform;
        flat.M13 = flat.M23 = flat.M43 = flat.M31 = flat.M32 = flat.M34 = 0;
        flat.M33 = 1;
        bool facesCamera = MathF.Abs(transform.M14) < 1e-6f * MathF.Abs(transform.M44) && MathF.Abs(transform.M24) < 1e-6f * MathF.Abs(transform.M44);
        if (!facesCamera) return true;

        // All points of the plane have the same w. Dividing by it leaves only scaling and translation, which are drawn much faster.
        float inverseW = 1 / transform.M44;
        flat.M11 *= inverseW; flat.M12 *= inverseW;
        flat.M21 *= inverseW; flat.M22 *= inverseW;
        flat.M41 *= inverseW; flat.M42 *= inverseW;
        flat.M14 = flat.M24 = 0;
        flat.M44 = 1;
        return transform.M44 > 0;
    }
}
