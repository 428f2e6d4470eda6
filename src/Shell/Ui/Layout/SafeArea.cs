using System.Numerics;
using Kelthorn.Content;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Keeps its object within the part of the screen that isn't hidden by a notch or rounded corners.</summary>
public class SafeArea : UIScript
{
    // Most recently applied values, in pixels
    private Vector2 screenSize;
    private Area safeArea;

    /// <summary>Whether to stay within the safe area horizontally. Otherwise, the object spans the full width of the screen.</summary>
    public bool ConformX { get; init; } = true;

    /// <summary>Whether to stay within the safe area vertically. Otherwise, the object spans the full height of the screen.</summary>
    public bool ConformY { get; init; } = true;

    protected CommonSafeAreaConfigs Configs { get; } = SettingsProvider.GetCommonSafeAreaConfigs();

    /// <summary>Returns the safe area in pixels, measured from the bottom left corner of the screen.</summary>
    public static Area GetSafeArea() => Stage.Current.Screen.SafeArea;

    protected override void OnCreated() => Check();

    protected override void OnFrame() => Check();

    /// <summary>Called when the screen size or the safe area has changed.</summary>
    /// <param name="safeArea">The safe area, in pixels.</param>
    /// <param name="screenSize">Size of the screen, in pixels.</param>
    protected virtual void Apply(Area safeArea, Vector2 screenSize)
    {
        var min = Vector2.Clamp(new Vector2(safeArea.Left, safeArea.Bottom) - new Vector2(Configs.Margin), default, screenSize) / screenSize;
        var max = Vector2.Clamp(new Vector2(safeArea.Right, safeArea.Top) + new Vector2(Configs.Margin), default, screenSize) / screenSize;

        if (Configs.IsSymmetrical) (min.X, max.X) = (MathF.Max(min.X, 1 - max.X), MathF.Min(max.X, 1 - min.X));
        if (!ConformX) (min.X, max.X) = (0, 1);
        if (!ConformY) (min.Y, max.Y) = (0, 1);
        (Object.Rect.AnchorMin, Object.Rect.AnchorMax) = (min, max);

        if (Configs.Logging)
        {
            GameLogger.Log(
                $"New safe area applied to {Name}: x={safeArea.Left}, y={safeArea.Bottom}, w={safeArea.Width}, h={safeArea.Height}"
                    + $" on full extents w={screenSize.X}, h={screenSize.Y}",
                LogChannel.Debug);
        }
    }

    private void Check()
    {
        bool hasNewScreen = PropertySetUtility.Set(ref screenSize, Stage.Screen.Size);
        bool hasNewSafeArea = PropertySetUtility.Set(ref safeArea, GetSafeArea());
        if (hasNewScreen || hasNewSafeArea) Apply(safeArea, screenSize);
    }
}
