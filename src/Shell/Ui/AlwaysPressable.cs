using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>On a button that can always be pressed, whatever the player is being led to: a way out of the page, and the settings.</summary>
internal sealed class AlwaysPressable : Component;
