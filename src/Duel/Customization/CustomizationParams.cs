namespace Kelthorn.Customization;

/// <summary>Items that an archer wears on their head.</summary>
public readonly record struct CustomizationParams(HatType HatType, GlassesType GlassesType, BeardType BeardType);
