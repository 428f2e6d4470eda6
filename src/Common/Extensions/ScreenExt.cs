using System.Numerics;
using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>Between pixels of the screen, units of the canvas and the part of the world that a camera sees. Ratios are height to width.</summary>
public static class ScreenExt
{
    private static Screen Screen => Stage.Current.Screen;

    public static float GetCurrentRatio() => (float)Screen.Height / Screen.Width;

    /// <summary>Above 1 on a screen that is wider than the ratio asked about.</summary>
    public static float GetRatioScale(float defaultRatio) => defaultRatio / GetCurrentRatio();

    public static Vector2 ScreenToUI(Vector2 screenPos, float canvasHeight) =>
        new(screenPos.X / Screen.Width * canvasHeight / GetCurrentRatio(), screenPos.Y / Screen.Height * canvasHeight);

    public static Vector2 WorldToUI(Vector3 worldPos, float canvasHeight, Camera camera) => ScreenToUI(camera.ToScreen(worldPos).XY(), canvasHeight);

    /// <summary>World units per pixel for an upright camera of this half height.</summary>
    public static float GetTouchScreenFactor(float camSize) => 2 * camSize / Screen.Height;

    /// <summary>Half width and half height of what the camera sees.</summary>
    public static Vector2 GetViewRadius(float camSize) => new(camSize / GetCurrentRatio(), camSize);

    public static Area GetViewBounds(Vector2 camPos, float camSize) => Area.Around(camPos, 2 * GetViewRadius(camSize));

    /// <param name="camPos">Where the camera looks.</param>
    /// <param name="fov">The vertical field of view in radians.</param>
    /// <param name="distance">From the camera to the plane asked about.</param>
    public static Area GetViewBounds(Vector2 camPos, float fov, float distance) => GetViewBounds(camPos, MathF.Tan(fov / 2) * distance);
}
