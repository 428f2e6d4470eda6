using System.Numerics;
using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>Converts between screen pixels, canvas units and the world area visible to a camera.</summary>
public static class ScreenExt
{
    private static Screen Screen => Stage.Current.Screen;

    /// <summary>Returns the aspect ratio of the screen, as height / width.</summary>
    public static float GetCurrentRatio() => (float)Screen.Height / Screen.Width;

    /// <summary>
    /// Returns how many times wider the screen is than a screen of the same height with the given aspect ratio (height / width).
    /// </summary>
    public static float GetRatioScale(float defaultRatio) => defaultRatio / GetCurrentRatio();

    /// <summary>Converts a screen position from pixels to canvas units.</summary>
    public static Vector2 ScreenToUI(Vector2 screenPos, float canvasHeight) =>
        new(screenPos.X / Screen.Width * canvasHeight / GetCurrentRatio(), screenPos.Y / Screen.Height * canvasHeight);

    public static Vector2 WorldToUI(Vector3 worldPos, float canvasHeight, Camera camera) => ScreenToUI(camera.ToScreen(worldPos).XY(), canvasHeight);

    /// <summary>Returns the size of a screen pixel in world units, as seen by an orthographic camera.</summary>
    /// <param name="camSize">Half the height of the camera's view, in world units.</param>
    public static float GetTouchScreenFactor(float camSize) => 2 * camSize / Screen.Height;

    /// <summary>Returns half the width and half the height of an orthographic camera's view, in world units.</summary>
    /// <param name="camSize">Half the height of the view, in world units.</param>
    public static Vector2 GetViewRadius(float camSize) => new(camSize / GetCurrentRatio(), camSize);

    /// <summary>Returns the world area visible to an unrotated orthographic camera.</summary>
    /// <param name="camPos">Centre of the view.</param>
    /// <param name="camSize">Half the height of the view, in world units.</param>
    public static Area GetViewBounds(Vector2 camPos, float camSize) => Area.Around(camPos, 2 * GetViewRadius(camSize));

    /// <summary>Returns the world area visible to an unrotated perspective camera at the given distance.</summary>
    /// <param name="camPos">Centre of the view.</param>
    /// <param name="fov">Vertical field of view, in radians.</param>
    /// <param name="distance">Distance from the camera, in world units.</param>
    public static Area GetViewBounds(Vector2 camPos, float fov, float distance) => GetViewBounds(camPos, MathF.Tan(fov / 2) * distance);
}
