#version 330 core
// Meshes and rounded shapes, many at once. A vertex is a position in the core of the shape (corners of a box: -1 or 1 along each axis)
// plus the rounding along its normal, so one mesh serves boxes, capsules and balls of all sizes. Plain meshes have no rounding.
layout(location = 0) in vec3 vertexCore;
layout(location = 1) in vec3 vertexNormal;
layout(location = 2) in vec2 vertexUv;
layout(location = 3) in vec4 vertexColor;

layout(location = 4) in float vertexCopy;

struct Instance
{
    vec4 toWorldX;
    vec4 toWorldY;
    vec4 toWorldZ;
    vec4 shape;     // half the size of the core, rounding
    vec4 details;   // height of the trim, width of the outline, glow, half the height in the world
    uvec4 colors;   // of the surface, the trim, the outline
};

// The buffer contains many copies of the mesh, and each copy shows another instance. For meshes this small, that costs less than instancing.
layout(std140) uniform Instances
{
    Instance instances[128];
};
uniform int firstInstance;

uniform mat4 toClip;
#ifdef OUTLINE
uniform vec4 outlineScale;                  // from pixels to the frame's -1..1, and how far to push back
flat out vec4 pixelColor;
#else
uniform mat4 toShadow;
out vec2 pixelUv;
out vec4 pixelColor;
out vec3 worldPosition;
out vec3 smoothNormal;
out vec3 shadowPosition;
#ifdef TRIM
flat out vec4 pixelTrim;
out vec2 trimPlace;
#endif
flat out float glow;
#endif

vec4 unpack(uint color)
{
    return vec4(color & 255u, color >> 8 & 255u, color >> 16 & 255u, color >> 24) / 255.0;
}

void main()
{
    Instance instance = instances[firstInstance + int(vertexCopy)];
    vec4 toWorldX = instance.toWorldX;
    vec4 toWorldY = instance.toWorldY;
    vec4 toWorldZ = instance.toWorldZ;
    vec4 shape = instance.shape;

    vec3 local = vertexCore * shape.xyz + vertexNormal * shape.w;
    vec4 localPosition = vec4(local, 1.0);
    vec3 world = vec3(dot(toWorldX, localPosition), dot(toWorldY, localPosition), dot(toWorldZ, localPosition));

    // The normal matrix for uneven scales, without a division: its columns are the cross products of the others.
    vec3 x = vec3(toWorldX.x, toWorldY.x, toWorldZ.x);
    vec3 y = vec3(toWorldX.y, toWorldY.y, toWorldZ.y);
    vec3 z = vec3(toWorldX.z, toWorldY.z, toWorldZ.z);
    vec3 normal = normalize(cross(y, z) * vertexNormal.x + cross(z, x) * vertexNormal.y + cross(x, y) * vertexNormal.z);

    gl_Position = toClip * vec4(world, 1.0);
#ifdef OUTLINE
    vec2 outward = (mat3(toClip) * normal).xy / outlineScale.xy;
    gl_Position.xy += normalize(outward + vec2(1e-5)) * instance.details.y * outlineScale.xy * gl_Position.w;
    gl_Position.z += outlineScale.z * gl_Position.w;
    pixelColor = unpack(instance.colors.z);
#else
    pixelUv = vertexUv;
    pixelColor = vertexColor * unpack(instance.colors.x);
    // The lower parts of objects are darker, since the ground takes some of their light.
    pixelColor.rgb *= 1.0 - 0.07 * clamp(1.0 - (world.y - toWorldY.w) / max(instance.details.w, 1e-3), 0.0, 2.0) * step(1e-3, instance.details.w);
    worldPosition = world;
    smoothNormal = normal;
    shadowPosition = (toShadow * vec4(world, 1.0)).xyz * 0.5 + 0.5;
#ifdef TRIM
    pixelTrim = unpack(instance.colors.y);
    trimPlace = vec2(shape.y + shape.w - local.y, instance.details.x);
#endif
    glow = instance.details.z;
#endif
}
