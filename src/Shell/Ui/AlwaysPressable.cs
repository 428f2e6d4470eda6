using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>Marks a button that no <see cref="ButtonLock"/> locks, such as the back button or the settings.</summary>
internal sealed class AlwaysPressable : Component;
