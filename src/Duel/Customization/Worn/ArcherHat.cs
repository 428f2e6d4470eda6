using Kelthorn.Battle;
using Kelthorn.Content;

namespace Kelthorn.Customization;

public sealed class ArcherHat(HatData data) : ArcherCustomizationItem(data.Type.ToString(), data.CanDrop)
{
    public HatData Data => data;

    public static ArcherHat Create(HatType type, BodyStuff body) => PutOn(new ArcherHat(SettingsProvider.GetHatSettings().GetHat(type)), body);
}
