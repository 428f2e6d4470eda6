using System.Numerics;
using Kelthorn.Content;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Fits its rectangle to the part of the screen that isn't hidden by a notch or rounded corners.</summary>
public class SafeArea : UIScript
{
    // Values that were applied last, in pixels
    private Vector2 screen;
    private Area safe;

    /// <summary>Whether to stay within the safe area horizontally. Otherwise, the rectangle has the full width of the screen.</summary>
    public bool ConformX { get; init; } = true;

    /// <summary>Whether to stay within the safe area vertically. Otherwise, the rectangle has the full height of the screen.</summary>
    public bool ConformY { get; init; } = true;

    protected CommonSafeAreaConfigs Configs { get; } = SettingsProvider.GetCommonSafeAreaConfigs();

    /// <summary>Returns the safe area in pixels, measured from the bottom left corner of the screen.</summary>
    public static Area GetSafeArea() => Stage.Current.Screen.SafeArea;

    protected override void OnCreated() => Check();

    protected override void OnFrame() => Check();

    /// <summary>Called when the screen size or the safe area has changed.</summary>
    /// <param name="safe">The safe area, in pixels.</param>
    /// <param name="screen">Size of the screen, in pixels.</param>
    protected virtual void Apply(Area safe, Vector2 screen)
    {
        var low = Vector2.Clamp(new Vector2(safe.Left, safe.Bottom) - new Vector2(Configs.Margin), default, screen) / screen;
        var high = Vector2.Clamp(new Vector2(safe.Right, safe.Top) + new Vector2(Configs.Margin), default, screen) / screen;

        if (Configs.IsSymmetrical) (low.X, high.X) = (MathF.Max(low.X, 1 - high.X), MathF.Min(high.X, 1 - low.X));
        if (!ConformX) (low.X, high.X) = (0, 1);
        if (!ConformY) (low.Y, high.Y) = (0, 1);
        (Object.Rect.AnchorMin, Object.Rect.AnchorMax) = (low, high);

        if (Configs.Logging)
        {
            GameLogger.Log(
                $"New safe area applied to {Name}: x={safe.Left}, y={safe.Bottom}, w={safe.Width}, h={safe.Height} on full extents w={screen.X}, h={screen.Y}",
                LogChannel.Debug);
        }
    }

    private void Check()
    {
        bool hasNewScreen = PropertySetUtility.Set(ref screen, Stage.Screen.Size);
        bool hasNewSafeArea = PropertySetUtility.Set(ref safe, GetSafeArea());
        if (hasNewScreen || hasNewSafeArea) Apply(safe, screen);
    }
}
